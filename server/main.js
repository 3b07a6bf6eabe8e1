import { parseArgs } from 'node:util';
import { deployment, startServer } from './server.js';

const PORT = new URL(deployment.server).port;

const USAGE = `node server/main.js [options]
  --port N          port to listen on (${PORT}); 0 takes a free one
  --host NAME       address to listen on (127.0.0.1)
  --address URL     address that clients use, when it differs from host and port
  --state FILE      keeps accounts, characters and generated keys; without it they end with the process
  --download DIR    downloaded resources, laid out like the game's writable directory
  --app-version V   oldest app version that may log in (1.0.0)
  --tls CERT,KEY    PEM files; serves https instead of http
  --plain           sends messages without the message cipher
  --control         opens the addresses under /test/ (see README.md)
  --until-eof       ends when its standard input is closed, for a test that starts it
  --quiet           logs errors only`;

let options;
try {
  options = parseArgs({
    options: {
      port: { type: 'string', default: PORT },
      host: { type: 'string', default: '127.0.0.1' },
      address: { type: 'string' },
      state: { type: 'string' },
      download: { type: 'string' },
      'app-version': { type: 'string', default: '1.0.0' },
      tls: { type: 'string' },
      plain: { type: 'boolean', default: false },
      control: { type: 'boolean', default: false },
      'until-eof': { type: 'boolean', default: false },
      quiet: { type: 'boolean', default: false },
      help: { type: 'boolean', default: false },
    },
  }).values;
} catch (error) {
  console.error(`${error.message}\n${USAGE}`);
  process.exit(2);
}

if (options.help) {
  console.log(USAGE);
} else {
  try {
    const server = await startServer({ ...options, port: Number(options.port), appVersion: options['app-version'] });
    console.log(`listening on ${server.port}`);
    for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => server.close());
    if (options['until-eof']) process.stdin.resume().once('end', () => server.close());
  } catch (error) {
    console.error(`cannot start: ${error.message}`);
    process.exit(1);
  }
}
