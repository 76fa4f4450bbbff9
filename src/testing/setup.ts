import { areas } from '../app/core/i18n/areas';
import { addTexts } from '../app/core/i18n/dictionary';

// A piece is tested without the page that brings its texts.
addTexts(...Object.values(areas));

// The browser of the unit tests lays nothing out; here is what pieces that measure themselves ask it for.
window.ResizeObserver ??= class {
  observe = () => undefined;
  unobserve = () => undefined;
  disconnect = () => undefined;
};

// Nothing comes into sight either.
window.IntersectionObserver ??= class {
  observe = () => undefined;
  unobserve = () => undefined;
  disconnect = () => undefined;
} as never;

// Its own frames stop for good once a test has stopped the clock while one was due.
window.requestAnimationFrame = (draw) => Number(setTimeout(() => draw(performance.now()), 16));
window.cancelAnimationFrame = (frame) => clearTimeout(frame);

// Whether a store server happens to run on this machine must decide no test.
window.fetch = () => Promise.reject(new TypeError('There is no server here.'));

// A busy machine must not fail a test that only waits for its turn.
vi.setConfig({ testTimeout: 20_000 });

const questionsBeforeLeaving: Parameters<typeof removeEventListener>[] = [];
const listen = window.addEventListener;
window.addEventListener = (...listener: Parameters<typeof removeEventListener>) => {
  if (listener[0] === 'beforeunload') questionsBeforeLeaving.push(listener);
  listen.apply(window, listener);
};

// Test files share a page: none may leave a stopped clock, a signed-in user or the question that an
// unanswered request asks before the page is left to the next.
afterAll(() => {
  window.addEventListener = listen;
  for (const listener of questionsBeforeLeaving) removeEventListener(...listener);
  vi.useRealTimers();
  vi.unstubAllGlobals();
  localStorage.clear();
  sessionStorage.clear();
});
