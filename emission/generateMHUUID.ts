import { uuid } from '@/lib/device/azar';

/** The generation code of a new document: a version-4 UUID in the authority's upper case. */
export const generateMHUUID = (): string => uuid().toUpperCase();
