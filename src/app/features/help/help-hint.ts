import { calendarDayKey } from '../../core/days/days';
import { deviceStorage } from '../../core/storage/device-storage';

const HELP_HINT_KEY = 'tv_help_hint';
/** Whoever has opened the assistant this often knows where it is. */
const HELP_HINT_MAX_USES = 3;

interface HelpHintState {
  uses: number;
  /** The day of the last hint; "" before the first. */
  lastShown: string;
}

/** The assistant introduces itself once a day until somebody knows it. */
export const helpHint = {
  isDue(): boolean {
    const { uses, lastShown } = read();
    return uses < HELP_HINT_MAX_USES && lastShown !== calendarDayKey(new Date());
  },

  noteShown(): void {
    write({ ...read(), lastShown: calendarDayKey(new Date()) });
  },

  countUse(): void {
    const state = read();
    if (state.uses < HELP_HINT_MAX_USES) write({ ...state, uses: state.uses + 1 });
  },
};

function read(): HelpHintState {
  try {
    // Where the device remembers nothing, the hint would come back at every start.
    const { uses, lastShown } = JSON.parse(localStorage.getItem(HELP_HINT_KEY) ?? '{}');
    return {
      uses: Number(uses) || 0,
      lastShown: typeof lastShown === 'string' ? lastShown : '',
    };
  } catch {
    return { uses: HELP_HINT_MAX_USES, lastShown: '' };
  }
}

function write(state: HelpHintState): void {
  deviceStorage.write(HELP_HINT_KEY, JSON.stringify(state));
}
