import type { UpdateStatus } from '../../core/run/shell-bridge';

/** How far a newer version has come. Notes are in both languages, see `splitBilingual`. */
export type UpdateBadge =
  | { kind: 'hidden' }
  | { kind: 'available'; version: string; releaseNotes?: string }
  | { kind: 'downloading'; percent: number; version?: string; releaseNotes?: string }
  | { kind: 'readyToInstall'; version: string; releaseNotes?: string };

/** The badge after one more report. What is ready to install is not lost to a later failure. */
export function reduceUpdateBadge(badge: UpdateBadge, status: UpdateStatus): UpdateBadge {
  const { version: known = '', releaseNotes = undefined } = badge.kind === 'hidden' ? {} : badge;
  const { version = '', percent = 0 } = status;
  switch (status.state) {
    case 'available': {
      const isUnderWay = badge.kind === 'downloading' || badge.kind === 'readyToInstall';
      if (isUnderWay && known === version) return badge;
      return { kind: 'available', version, releaseNotes: status.releaseNotes };
    }
    case 'downloading':
      return { kind: 'downloading', percent: Math.round(percent), version: known, releaseNotes };
    case 'downloaded':
      return { kind: 'readyToInstall', version, releaseNotes };
    case 'error':
      return badge.kind === 'readyToInstall' ? badge : { kind: 'hidden' };
    default:
      return badge;
  }
}
