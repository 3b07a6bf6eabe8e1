// node run.mjs BUILD [NAME...]: runs all tests that CMake knows, or those of the names, on all cores.
//
// Cases of GoogleTest share processes, as starting one takes longer than most cases. When a process ends early, by a
// crash or because a case hangs, that case has failed, and those behind it run in a new one.

import { execFile, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { createWriteStream } from 'node:fs';
import { createInterface } from 'node:readline';
import { promisify } from 'node:util';

const CORES = Number(execFileSync('nproc'));
const CASES_A_PROCESS = 40;
/** Seconds that a program may take to say where it hangs. */
const LAST_WORDS = 20;

const BEGIN = /\[ RUN {6}\] (\S+)$/;
const END = /\[ +(OK|FAILED|SKIPPED) +\] ([^\s,]+).* \(\d+ ms\)$/;

const [build, ...names] = process.argv.slice(2);
const log = createWriteStream(`${build}/tests.log`);

/** The tests as CMake has them: { name, command, and properties such as TIMEOUT }. */
function readTests() {
  const answer = execFileSync('ctest', ['--test-dir', build, '--show-only=json-v1'], { encoding: 'utf8' });
  return JSON.parse(answer)
    .tests.filter(({ name }) => names.length === 0 || names.includes(name))
    .map(({ name, command, properties }) => ({
      name,
      command,
      TIMEOUT: 300,
      COST: 0,
      ...Object.fromEntries(properties.map((property) => [property.name, property.value])),
    }));
}

async function listCases({ command: [program] }) {
  const { stdout } = await promisify(execFile)(program, ['--gtest_list_tests']);
  let suite;
  const cases = [];
  for (const line of stdout.split('\n')) {
    const [name] = line.trim().split(/\s/);
    if (/^\S+\.( |$)/.test(line)) suite = name;
    else if (suite && line.startsWith('  ')) cases.push(suite + name);
  }
  return cases;
}

/** Runs a program to its end. `hear` gets each line, and the time begins anew when it returns true. */
async function run(test, options, hear) {
  const child = spawn('sh', ['-c', 'exec "$0" "$@" 2>&1', ...test.command, ...options], {
    cwd: test.WORKING_DIRECTORY,
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const end = once(child, 'close');
  let timer;
  let hangs = false;
  const watch = () => {
    clearTimeout(timer);
    timer = setTimeout(() => {
      hangs = true;
      child.kill('SIGABRT');
      timer = setTimeout(() => child.kill('SIGKILL'), LAST_WORDS * 1000);
    }, test.TIMEOUT * 1000);
  };
  watch();
  for await (const line of createInterface({ input: child.stdout })) {
    log.write(`${line}\n`);
    if (hear(line)) watch();
  }
  const [code, signal] = await end;
  clearTimeout(timer);
  const reason = hangs ? `took longer than ${test.TIMEOUT} seconds` : `ended with ${signal ?? `status ${code}`}`;
  return { isGood: code === 0, reason: `The program ${reason}.` };
}

/** Runs cases, as far as they come, in one process. Returns how each ended: its state and what it said. */
async function runTogether(test, cases) {
  const results = new Map();
  let running;
  let output = [];
  const { isGood, reason } = await run(test, [`--gtest_filter=${cases.join(':')}`, '--gtest_color=no'], (line) => {
    const [, begun] = line.match(BEGIN) ?? [];
    const [, state, ended] = line.match(END) ?? [];
    if (begun) [running, output] = [begun, []];
    output.push(line);
    if (ended) {
      results.set(ended, { state, output });
      [running, output] = [undefined, []];
    }
    return begun;
  });
  const culprit = running ?? cases.find((name) => !results.has(name));
  if (culprit) results.set(culprit, { state: 'FAILED', output: [...output, reason] });
  const hasFailed = [...results.values()].some(({ state }) => state === 'FAILED');
  const isExplained = isGood || (hasFailed && !output.some((line) => line.includes('Sanitizer')));
  return { results, atEnd: !isExplained && [...output, reason] };
}

async function runCases(test, cases) {
  const { results, atEnd } = await runTogether(test, cases);
  const rest = cases.filter((name) => !results.has(name));
  if (rest.length > 0) return new Map([...results, ...(await runCases(test, rest))]);
  if (!atEnd) return results;

  // All went well, and yet something was wrong at the end, such as memory that a case has left behind. Which one?
  if (cases.length > 1) {
    const half = cases.length >> 1;
    const again = [...(await runCases(test, cases.slice(0, half))), ...(await runCases(test, cases.slice(half)))];
    if (again.some(([, { state }]) => state === 'FAILED')) return new Map(again);
  }
  return results.set(cases.at(-1), { state: 'FAILED', output: atEnd });
}

async function runProgram(test) {
  const output = [];
  const { isGood, reason } = await run(test, [], (line) => void output.push(line));
  return new Map([['', { state: isGood ? 'OK' : 'FAILED', output: [...output, reason] }]]);
}

/** What can run by itself. */
async function listJobs(test) {
  if (!test.command) throw new Error(`${test.name} has not been built`);
  if (!test.command[0].endsWith('_tests')) return [{ name: test.name, run: () => runProgram(test) }];
  const cases = await listCases(test);
  if (cases.length === 0) {
    const results = new Map([['', { state: 'FAILED', output: ['The program lists no case.'] }]]);
    return [{ name: test.name, run: () => results }];
  }
  const size = test.name === 'road' ? 2 : CASES_A_PROCESS;
  const jobs = [];
  for (let i = 0; i < cases.length; i += size)
    jobs.push({ name: `${test.name}.`, run: () => runCases(test, cases.slice(i, i + size)) });
  return jobs;
}

const counts = { OK: 0, FAILED: 0, SKIPPED: 0 };
const failed = [];
const tests = readTests().sort((a, b) => b.COST - a.COST);
const jobs = (await Promise.all(tests.map(listJobs))).flat();
await Promise.all(
  Array.from({ length: CORES }, async () => {
    for (let job; (job = jobs.shift()); ) {
      for (const [name, { state, output }] of await job.run()) {
        ++counts[state];
        if (state !== 'FAILED') continue;
        failed.push(job.name + name);
        console.log(`\n${job.name}${name} failed:\n${output.join('\n')}`);
      }
    }
  }),
);
if (failed.length > 0) console.log(`\nFailed:\n  ${failed.join('\n  ')}`);
console.log(`${counts.OK} passed, ${counts.FAILED} failed, ${counts.SKIPPED} skipped`);
process.exitCode = failed.length === 0 && counts.OK > 0 ? 0 : 1;
