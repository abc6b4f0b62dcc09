let cuenta = 0;

/** A realtime channel's name that no other subscription of this run has. */
export const nombreDeCanal = (base: string): string =>
  `${base}-m${++cuenta}${Math.random().toString(36).slice(2, 8)}`;
