/** Runs something that can wait when nothing on the screen needs the processor. */
export function enReposo(hacer: () => void): void {
  if (typeof requestIdleCallback === 'function') requestIdleCallback(hacer, { timeout: 3_000 });
  else setTimeout(hacer, 300);
}
