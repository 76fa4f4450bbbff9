// Keeps the application itself on the device, and nothing else. Requests to the store server must not
// pass through: the worker below answers 504 when the network is gone, and a till that gets an answer
// takes its server for alive and does not keep the sale.
addEventListener('fetch', (event) => {
  if (new URL(event.request.url).origin !== location.origin) event.stopImmediatePropagation();
});

// The worker below gives up the copy on the device when a new version breaks off on its way, or when
// the list of its files is missing for a moment. So it hears of a version only when all that is new in
// it has arrived; until then the answer is 503, which it reads as "not now". A worker that is to go
// gets an empty file in the place of this one.
const LIST = new URL('ngsw.json', location).href;
const CONFIG = new URL('assets/client.config.json', location).href;
const fromNetwork = fetch.bind(self);

self.fetch = async (request) => {
  const { href, search } = new URL(request.url ?? request, location);
  if (href.split('?')[0] === LIST) {
    return listOfFiles(request).catch(() => new Response(null, { status: 503 }));
  }
  if (href === CONFIG) return configuration(request);
  // What is asked for a second time, past all caches, was not what the worker had expected.
  const arrived = search ? undefined : await (await caches.open('arrived')).match(href);
  return arrived ?? fromNetwork(request);
};

// Without an answer the worker takes the copy on the device; with an error in its place, the page would
// open as another shop.
async function configuration(request) {
  const answer = await fromNetwork(request);
  await contentOf(answer);
  return answer;
}

async function contentOf(answer) {
  if (!answer.ok) throw new Error(`${answer.url}: ${answer.status}`);
  return answer.clone().json();
}

async function listOfFiles(request) {
  const answer = await fromNetwork(request);
  const { hashTable } = await contentOf(answer);
  const arrived = await caches.open('arrived');
  const last = await arrived.match(LIST);
  if (last) {
    const { hashTable: known } = await last.json();
    const changed = Object.keys(hashTable).filter((file) => hashTable[file] !== known[file]);
    if (changed.length) await fetchAll(changed, hashTable, arrived);
  }
  await arrived.put(LIST, answer.clone());
  return answer;
}

async function fetchAll(files, hashTable, arrived) {
  const addresses = files.map((file) => new URL(file, location).href);
  for (const [index, address] of addresses.entries()) {
    const answer = await fromNetwork(address, { cache: 'no-cache' });
    const hash = await crypto.subtle.digest('SHA-1', await answer.clone().arrayBuffer());
    const isWhole = toHex(hash) === hashTable[files[index]];
    if (!answer.ok || !isWhole) throw new Error(`${address} is not there yet`);
    await arrived.put(address, answer);
  }
  // Of the version before.
  for (const { url } of await arrived.keys()) {
    if (url !== LIST && !addresses.includes(url)) await arrived.delete(url);
  }
}

const toHex = (hash) =>
  [...new Uint8Array(hash)].map((byte) => byte.toString(16).padStart(2, '0')).join('');

importScripts('./ngsw-worker.js');
