/** Gives keys the pace of a scanner: on a busy machine they would pass for somebody's who types. */
export function atScannerPace(): <Key extends KeyboardEvent>(event: Key) => Key {
  let at = performance.now();
  return (event) => Object.defineProperty(event, 'timeStamp', { value: (at += 5) });
}
