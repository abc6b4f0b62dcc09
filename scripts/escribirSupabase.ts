import { fileURLToPath } from 'node:url';
import { escribirProyecto } from '@/backend/hosted/escribirProyecto';

await escribirProyecto(fileURLToPath(new URL('../supabase', import.meta.url)));
console.log('supabase/ is written. The next steps stand in docs/deployment.md.');
