/** "a", "a y b", "a, b y c". */
export const enumerar = (cosas: readonly string[]): string =>
  [cosas.slice(0, -1).join(', '), cosas.at(-1)].filter(Boolean).join(' y ');
