// The other side of the network tests: node peer.cjs [--port N] [--tls CERT,KEY] [--refuse]
const { readFileSync } = require('node:fs');
const { createRequire } = require('node:module');
const path = require('node:path');
const { parseArgs } = require('node:util');

const { Server } = createRequire(path.join(__dirname, '../../server/package.json'))('socket.io');

const { values: options } = parseArgs({
  options: { port: { type: 'string' }, tls: { type: 'string' }, refuse: { type: 'boolean' } },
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

const io = new Server(listener, { pingInterval: 300, pingTimeout: 2000, maxHttpBufferSize: 1e8 });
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
