let lastWall = Date.now();
let lastRunning = performance.now();
let steadyMs = lastWall;

/**
 * Milliseconds that only ever grow, to tell the age of things by. The clock on the wall can be put back,
 * and the running one stands still while the device sleeps: whichever has gone further counts.
 */
export function steadyTime(): number {
  const wall = Date.now();
  const running = performance.now();
  steadyMs += Math.max(wall - lastWall, running - lastRunning, 0);
  lastWall = wall;
  lastRunning = running;
  return steadyMs;
}
