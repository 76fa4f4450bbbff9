/**
 * The store server beside the page: a phone on the shop's network opens the page from the shop
 * computer, where the server runs as well. Pages from local files have no host name.
 */
export const storeComputerUrl = `http://${location.hostname || 'localhost'}:8082`;
