/** A declaration from its register days to past the gate: the largest one beside a usual month's. */
import { eventoDeOperaciones } from '@/backend/functions/evento-operaciones-especiales/eventoDeOperaciones';
import { leerItems } from '@/backend/functions/evento-operaciones-especiales/leerItems';
import { proyectarLibro } from '@/lib/caja/proyectarLibro';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { cronometrar, mediana, recoger } from './banco';

const NEGOCIO = { nit: '06141503121015', nombre: 'Panadería Ejemplo', ambiente: '00' } as const;

function medir(cuantos: number) {
  // Ranges follow without overlap: day 2 goes from 100 to 149. Dates repeat after twenty, from the
  // 10th to the 29th, so 2,000 days still have valid ones.
  const dias = Array.from({ length: cuantos }, (_, i) => ({
    fecha: `2026-08-${10 + (i % 20)}`,
    docDel: i * 50,
    docAl: i * 50 + 49,
    cantidad: 47,
    ventaGravada: 113 + i / 100,
    ventaExenta: i % 7,
    ventaNoSujeta: 0,
    gravadaEsBruta: true,
  }));
  const declarar = () => {
    const declaracion = leerItems(proyectarLibro(dias).items);
    // A refused declaration must stop the run, or its short path would be timed as a fast result.
    if ('error' in declaracion) throw new Error(declaracion.error);
    const codigo = crypto.randomUUID().toUpperCase();
    const evento = eventoDeOperaciones(declaracion, NEGOCIO, codigo, new Date());
    compuertaDeEsquema('operaciones-especiales', evento);
  };
  // The days are built once, outside the stopwatch; each of the nine runs projects, reads, builds
  // and checks them anew.
  return mediana(() => cronometrar(declarar), 9);
}

console.table({ '30 ítems, ms': await medir(30), '2,000 ítems, ms': await medir(2000) });
await recoger();
