// The browser of the unit tests lays nothing out; here is what pieces that measure themselves ask it for.
window.ResizeObserver ??= class {
  observe = () => undefined;
  unobserve = () => undefined;
  disconnect = () => undefined;
};

// A busy machine must not fail a test that only waits for its turn.
vi.setConfig({ testTimeout: 20_000 });

// Test files share a page: none may leave a stopped clock or a signed-in user to the next.
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  localStorage.clear();
  sessionStorage.clear();
});
