import type { Aparato } from '@/lib/api/agente';

/** A browser sends its own agent text and lets no page replace it. */
export const describirAparato = (): Aparato | null => null;
