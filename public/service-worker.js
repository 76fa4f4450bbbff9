// Keeps the application itself on the device, and nothing else. Requests to the store server must not
// pass through: the worker below answers 504 when the network is gone, and a till that gets an answer
// takes its server for alive and does not keep the sale.
addEventListener('fetch', (event) => {
  if (new URL(event.request.url).origin !== location.origin) event.stopImmediatePropagation();
});

importScripts('./ngsw-worker.js');
