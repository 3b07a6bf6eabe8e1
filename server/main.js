import { parseArgs } from 'node:util';
import { deployment, startServer } from './server.js';

const PORTS = [deployment.server, deployment.usEastServer].map((address) => new URL(address).port).join();

const USAGE = `node server/main.js [options]
  --port N,N        ports of the Korean and the US-East region (${PORTS}); 0 or none takes a free one
  --host NAME       address to listen on (127.0.0.1)
  --address URL,URL addresses that clients use, when they differ from host and port
  --state FILE      keeps accounts, characters and generated keys; without it they end with the process
  --download DIR    downloaded resources, laid out like the game's writable directory
  --maps DIR        what the game's map editor has saved there goes before data/maps
  --app-version V   oldest app version that may log in (1.0.0)
  --tls CERT,KEY    PEM files; serves https instead of http
  --skip-tutorial   lets new characters begin in the village
  --plain           sends messages without the message cipher
  --control         opens the addresses under /test/ (see README.md)
  --until-eof       ends when its standard input is closed, for a program that starts it
  --quiet           logs errors only`;

let options;
try {
  options = parseArgs({
    options: {
      port: { type: 'string', default: PORTS },
      host: { type: 'string', default: '127.0.0.1' },
      address: { type: 'string' },
      state: { type: 'string' },
      download: { type: 'string' },
      maps: { type: 'string' },
      'app-version': { type: 'string', default: '1.0.0' },
      tls: { type: 'string' },
      'skip-tutorial': { type: 'boolean', default: false },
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
    const server = await startServer({
      ...options,
      ports: options.port.split(',').map(Number),
      addresses: options.address?.split(','),
      appVersion: options['app-version'],
      skipTutorial: options['skip-tutorial'],
    });
    console.log(`listening on ${server.regions.map((region) => region.port).join()}`);
    const input = options['until-eof'] ? process.stdin.resume() : null;
    const end = () => {
      // An open input would keep the process alive.
      input?.destroy();
      server.close();
    };
    for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, end);
    input?.once('end', end);
  } catch (error) {
    console.error(`cannot start: ${error.message}`);
    process.exit(1);
  }
}
