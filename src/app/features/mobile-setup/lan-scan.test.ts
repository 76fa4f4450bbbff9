/*
 * Checks the search for a store server from its first step to its last: reading an address,
 * choosing the phone's own, planning whom to ask, judging an answer and sweeping in batches.
 * Nothing here touches a network, since the sweep takes its probe as an argument and gets one that
 * answers from a table. The cases for the plan share one phone address, those for the sweep one
 * list of seventy targets.
 */
import {
  pickLocalIp,
  type ProbeOutcome,
  probeOutcome,
  runScan,
  scanPlan,
  type ScanTarget,
  subnetOf,
} from './lan-scan';

it.each([
  ['192.168.1.20', '192.168.1'],
  [' 10.0.0.5 ', '10.0.0'],
  ['192.168.1.300', null],
  ['192.168.1', null],
  ['fe80::1', null],
  [undefined, null],
])('the network of %s is %s', (address, subnet) => {
  expect(subnetOf(address)).toBe(subnet);
});

it.each([
  [
    'a public one beside it',
    [{ ip: '8.8.8.8' }, { ip: '172.16.0.4', iface: 'eth0' }],
    '172.16.0.4',
  ],
  ['the Wi-Fi first', [{ ip: '10.0.0.5' }, { ip: '192.168.1.20', iface: 'WLAN0' }], '192.168.1.20'],
  ['none but its own', [{ ip: '127.0.0.1' }, { ip: '169.254.3.4' }, null], null],
  ['mobile data, where strangers are', [{ ip: '10.81.2.3', iface: 'rmnet_data0' }], null],
  ['no list', 'none', null],
])('the address in the shop: %s', (_, addresses, own) => {
  expect(pickLocalIp(addresses)).toBe(own);
});

describe('whom to ask', () => {
  const selfIp = '192.168.1.20';

  it('is every neighbour on each port in turn, without the phone itself', () => {
    const plan = scanPlan({ selfIp });
    // Of the 254 neighbours the phone itself falls out, which leaves 253 on each of the five
    // ports, 1265 in all.
    expect(plan).toHaveLength(5 * 253);
    expect(plan[0]).toEqual({ host: '192.168.1.1', port: 8080 });
    expect(plan.at(-1)).toEqual({ host: '192.168.1.254', port: 8084 });
    expect(plan.some(({ host }) => host === selfIp)).toBe(false);
  });

  it('begins with the saved server, which is asked once', () => {
    const plan = scanPlan({ selfIp, saved: { host: ' 192.168.1.7 ', port: 8081 } });
    // The saved server is also one of the neighbours, so the length would be one more if it were
    // asked twice. Its spaces must go before the two are compared.
    expect(plan).toHaveLength(5 * 253);
    expect(plan[0]).toEqual({ host: '192.168.1.7', port: 8081 });
  });

  it.each([
    [{ host: 'shop', port: 8080 }, [{ host: 'shop', port: 8080 }]],
    [{ host: 'shop', port: 0 }, []],
    [{ host: ' ', port: 8080 }, []],
  ])('without a network is the saved server alone: %o', (saved, plan) => {
    expect(scanPlan({ selfIp: null, saved })).toEqual(plan);
  });
});

it.each([
  [200, { reachable: true, mobileEnabled: false }, 'ready'],
  [200, { reachable: true }, 'serverTooOld'],
  [200, { reachable: 'true', mobileEnabled: true }, 'notTavro'],
  [404, { reachable: true, mobileEnabled: true }, 'notTavro'],
  [0, null, 'notTavro'],
])('an answer of %s %o is %s', (status, body, outcome) => {
  expect(probeOutcome(status, body)).toBe(outcome);
});

describe('a sweep', () => {
  // With the usual batch of 32 these go out as 32, 32 and 6: h4 and h21 are in the first batch,
  // h40 is in the second.
  const plan = Array.from({ length: 70 }, (_, at): ScanTarget => ({ host: `h${at}`, port: 8080 }));
  const answers =
    (ready: Record<string, ProbeOutcome>) =>
    async ({ host }: ScanTarget) => {
      // Sits in the first batch, so each sweep below meets a probe that fails and has to go on as
      // if nobody were there.
      if (host === 'h2') throw new Error('broken');
      return ready[host] ?? 'notTavro';
    };

  it.each<[string, Record<string, ProbeOutcome>, string | undefined]>([
    ['prefers a new server in the same batch', { h4: 'serverTooOld', h21: 'ready' }, 'h21'],
    ['ends with the first batch that answers', { h4: 'serverTooOld', h40: 'ready' }, 'h4'],
    ['may find nothing', {}, undefined],
  ])('%s', async (_, ready, found) => {
    expect((await runScan(plan, answers(ready)))?.host).toBe(found);
  });

  it('tells how far it is, and stops between two batches', async () => {
    const progress: number[][] = [];
    const onProgress = (...step: number[]) => progress.push(step);
    await runScan(plan, answers({}), { onProgress });
    expect(progress).toEqual([
      [32, 70],
      [64, 70],
      [70, 70],
    ]);

    progress.length = 0;
    // True once the first batch has been reported, so h40 in the second is never asked although it
    // is ready.
    const isCancelled = () => progress.length === 1;
    expect(await runScan(plan, answers({ h40: 'ready' }), { onProgress, isCancelled })).toBeNull();
    expect(progress).toEqual([[32, 70]]);
  });
});
