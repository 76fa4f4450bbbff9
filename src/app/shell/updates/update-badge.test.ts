/*
 * Folds a list of status reports through `reduceUpdateBadge`, starting from a hidden badge, and
 * compares the badge that is left. `toMatchObject` looks at the listed fields alone, so a row
 * names just what its case is about.
 */
import type { UpdateStatus } from '../../core/run/shell-bridge';
import { reduceUpdateBadge, type UpdateBadge } from './update-badge';

const found: UpdateStatus = { state: 'available', version: '3.1', releaseNotes: '- a' };
const halfWay: UpdateStatus = { state: 'downloading', percent: 40 };
const loaded: UpdateStatus = { state: 'downloaded', version: '3.1' };
const failed: UpdateStatus = { state: 'error' };

// A find of the known 3.1 leaves the running download at 40 percent, whereas 3.2 replaces even a
// finished 3.1.
it.each<[string, UpdateStatus[], object]>([
  [
    'a repeated find',
    [found, halfWay, found],
    { kind: 'downloading', percent: 40, version: '3.1' },
  ],
  ['a newer find', [loaded, { ...found, version: '3.2' }], { kind: 'available', version: '3.2' }],
  ['a failed download', [found, halfWay, failed], { kind: 'hidden' }],
  [
    'a failure afterwards',
    [found, loaded, failed],
    { kind: 'readyToInstall', releaseNotes: '- a' },
  ],
  ['nothing newer', [found, { state: 'up-to-date', version: '3.0' }], { kind: 'available' }],
])('badge after %s', (_, reports, expected) => {
  expect(reports.reduce<UpdateBadge>(reduceUpdateBadge, { kind: 'hidden' })).toMatchObject(
    expected,
  );
});
