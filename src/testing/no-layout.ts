// The browser of the unit tests lays nothing out; here is what pieces that measure themselves ask it for.
window.ResizeObserver ??= class {
  observe = () => undefined;
  unobserve = () => undefined;
  disconnect = () => undefined;
};
