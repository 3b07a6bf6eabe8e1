// The other side of the network tests: node peer.cjs [--port N] [--tls CERT,KEY] [--refuse] [--patience MS] [--slow]
const { readFileSync } = require('node:fs');
const { createRequire } = require('node:module');
const path = require('node:path');
const { parseArgs } = require('node:util');

const requireInstalled = createRequire(path.join(__dirname, '../../server/package.json'));
const { Server } = requireInstalled('socket.io');
const { WebSocketServer } = createRequire(requireInstalled.resolve('engine.io'))('ws');

const { values: options } = parseArgs({
  options: {
    port: { type: 'string' },
    tls: { type: 'string' },
    refuse: { type: 'boolean' },
    patience: { type: 'string', default: '30000' },
    slow: { type: 'boolean' },
  },
});

const pages = {
  '/status': (request, response, query) => response.writeHead(Number(query)).end(`status ${query}`),
  '/redirect': (request, response, query) => response.writeHead(302, { location: query }).end('moved'),
  '/loop': (request, response) => response.writeHead(302, { location: '/loop' }).end(),
  '/silent': () => {},
  '/cut': (request, response) => {
    response.writeHead(200, { 'content-length': 1000 }).write('half');
    setTimeout(() => response.destroy(), 50);
  },
  '/large': (request, response, query) => response.end(Buffer.alloc(Number(query), 'x')),
  '/echo': (request, response) => {
    const parts = [];
    request.on('data', (part) => parts.push(part));
    request.on('end', () => {
      const body = Buffer.concat(parts);
      response.end(`${request.method} ${request.headers['x-name'] ?? '-'} ${body.length} ${body.subarray(0, 100)}`);
    });
  },
};

function answer(request, response) {
  const { pathname, search } = new URL(request.url, 'http://localhost');
  const page = pages[pathname] ?? (() => response.writeHead(404).end());
  page(request, response, decodeURIComponent(search.slice(1)));
}

const [cert, key] = options.tls?.split(',').map((file) => readFileSync(file)) ?? [];
const listener = cert
  ? require('node:https').createServer({ cert, key }, answer)
  : require('node:http').createServer(answer);

const pingInterval = 300;
const pingTimeout = Number(options.patience);

// One long message on a line so slow that it takes longer than the client would wait in silence.
function sendSlowly(socket) {
  const text = Buffer.from(`42["message","${'x'.repeat(60000)}"]`);
  const parts = 30;
  const size = Math.ceil(text.length / parts);
  socket._socket.write(Buffer.from([0x81, 126, text.length >> 8, text.length & 255]));
  for (let i = 0; i < parts; i++)
    setTimeout(() => socket._socket.write(text.subarray(i * size, (i + 1) * size)), (i * pingTimeout * 1.5) / parts);
}

function answerSlowly(socket) {
  socket.send(`0${JSON.stringify({ sid: 'x', upgrades: [], pingInterval, pingTimeout })}`);
  socket.on('message', (packet) => {
    if (String(packet) !== '40') return;
    socket.send('40{"sid":"x"}');
    sendSlowly(socket);
  });
}

if (options.slow) new WebSocketServer({ server: listener }).on('connection', answerSlowly);
const io = new Server(options.slow ? undefined : listener, { pingInterval, pingTimeout, maxHttpBufferSize: 1e8 });
if (options.refuse) io.use((socket, next) => next(new Error('no entry')));

const orders = {
  'close the socket': (socket) => socket.disconnect(false),
  'close the connection': (socket) => socket.disconnect(true),
  'cut the connection': (socket) => socket.conn.transport.socket._socket.destroy(),
  'send odd things': (socket) => {
    socket.emit('other', 'unknown event');
    socket.emit('message');
    socket.emit('message', Buffer.from('binary'));
    socket.emit('message', { a: [1, ']'] });
    socket.emit('message', 'cut \ud83d');
    socket.emit('message', 'acknowledged', () => {});
  },
};

io.on('connection', (socket) => {
  socket.on('message', (text) => {
    if (text.startsWith('note ')) console.log(text);
    else if (orders[text]) orders[text](socket);
    else socket.send(text);
  });
  socket.on('disconnect', (reason) => console.log(`disconnected: ${reason}`));
});

listener.listen(Number(options.port ?? 0), '127.0.0.1', () => console.log(listener.address().port));
