import { deviceStorage } from '../../core/storage/device-storage';

export const QUICK_ACTIONS_HINT_KEY = 'tv_quick_actions_hint_seen';

/** Whether this device has had its introduction to the menu. */
export function isQuickActionsHintSeen(): boolean {
  return deviceStorage.read(QUICK_ACTIONS_HINT_KEY) === '1';
}

export function markQuickActionsHintSeen(): void {
  deviceStorage.write(QUICK_ACTIONS_HINT_KEY, '1');
}
