/*
 * Tells a phone or another till whether the server is there, and signed-in users at which
 * addresses and port to reach it.
 */
import { networkInterfaces } from 'node:os';

import { anyone, route, signedIn } from '../routes.ts';

/** This computer's addresses on the shop's network, for a phone to type in. */
function privateAddresses(): string[] {
  return Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .filter(({ family, address }) => family === 'IPv4' && isPrivate(address))
    .map(({ address }) => address);
}

const isPrivate = (address: string): boolean =>
  /^(10\.|192\.168\.|172\.(1[6-9]|2\d|3[01])\.)/.test(address);

export const terminalRoutes = [
  route('GET', '/pos/handshake', anyone, () => ({ reachable: true, mobileEnabled: true })),
  route('GET', '/health', anyone, () => ({ schemaReady: true })),
  route('GET', '/pos/server-info', signedIn, (_shop, { port }) => ({
    ipAddresses: privateAddresses(),
    port,
  })),
];
