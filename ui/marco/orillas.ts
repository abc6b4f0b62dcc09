import type { EdgeInsets } from 'react-native-safe-area-context';

/** Where a screen's content begins, clear of the status bar; both kits alike. */
export const arribaDelCuerpo = (orillas: EdgeInsets) => Math.max(orillas.top, 20) + 12;
