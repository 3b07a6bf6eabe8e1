// Serves the files of a folder: node fileServer.cjs FOLDER. The first part of an address says how it is done.
const { createServer } = require('node:http');
const { readFileSync } = require('node:fs');
const { join } = require('node:path');

const SLICE = 16;

const ways = {
  whole: (response, body) => response.writeHead(200, { 'content-length': body.length }).end(body),
  refused: (response, body) => response.writeHead(404, { 'content-length': body.length }).end(body),
  cut: (response, body) => {
    response.writeHead(200, { 'content-length': body.length });
    response.write(body.subarray(0, body.length / 2), () => response.destroy());
  },
  slow: (response, body) => {
    response.writeHead(200, { 'content-length': body.length });
    let at = 0;
    const timer = setInterval(() => response.write(body.subarray(at, (at += SLICE))), 20);
    response.on('close', () => clearInterval(timer));
  },
};

createServer((request, response) => {
  const [, way, ...name] = decodeURI(request.url).split('/');
  console.log(request.url);
  try {
    ways[way](response, readFileSync(join(process.argv[2], ...name)));
  } catch {
    response.writeHead(404).end('not found');
  }
}).listen(0, '127.0.0.1', function () {
  console.log(this.address().port);
});
