/** Writes `lib/api/Database.ts` from the migrations. */
import { writeFile } from 'node:fs/promises';
import { abrirBase } from '@/backend/server/base';
import { tiposDeLaBase } from '@/backend/server/rest/tiposDeLaBase';

const base = await abrirBase();
await writeFile(new URL('../lib/api/Database.ts', import.meta.url), await tiposDeLaBase(base));
await base.cerrar();
