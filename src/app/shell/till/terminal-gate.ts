import type { TextKey } from '../../core/i18n/dictionary';

/** How a manager gets out of a till that is locked to selling. */
export type EscapeAction = 'unlock' | 'changeServer';

/** What an Android till knows about itself; whatever is missing counts as "no". */
export interface TerminalFacts {
  platform?: string;
  shiftsEnabled?: boolean;
  hasOpenShift?: boolean;
}

export interface ShiftGate {
  blocked: boolean;
  /** Always false: shifts are opened on the shop computer, where the drawer is counted. */
  canOpenShift: false;
  messageKey: TextKey | null;
}

export function mobileEscapeActions(facts?: TerminalFacts): EscapeAction[] {
  return facts?.platform === 'android' ? ['unlock', 'changeServer'] : [];
}

/** Whether a terminal may sell at all while its account has no open shift. */
export function shiftGateState(facts?: TerminalFacts): ShiftGate {
  const blocked = !!facts?.shiftsEnabled && !facts.hasOpenShift;
  return {
    blocked,
    canOpenShift: false,
    messageKey: blocked ? 'mobileNoShiftOpenOnComputer' : null,
  };
}
