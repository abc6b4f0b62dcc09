import type { Empresa } from '@/lib/api/filas';
import { useCarga } from '@/lib/hooks/useCarga';
import { conMiles } from '@/lib/utils/texto/conMiles';
import { Boleta, BoletaLinea, BoletaNombre, BoletaVacia } from '@/ui/onboarding';
import { leerRangosDe, type RangoCargado } from '../servidor';
import { modoDeLaEmpresa } from './reglas/modos';

function comoVa({ tipo_documento, siguiente, rango_hasta }: RangoCargado): string | null {
  // A register counts its own tickets.
  if (tipo_documento !== '02') return null;
  return siguiente > rango_hasta ? 'Ya se usó completo' : `Sigue el N.º ${conMiles(siguiente)}`;
}

/** How the business sells today, and the numbers that it sells with. */
export function AsiEstaTuCaja({ empresa }: { empresa: Empresa }) {
  const modo = modoDeLaEmpresa(empresa);
  const tipo = modo?.tipo;
  const { datos, error } = useCarga(
    async () => (tipo ? leerRangosDe(empresa.id, tipo) : []),
    [empresa.id, tipo],
  );
  if (!modo) return null;
  return (
    <Boleta titulo="Así está tu caja">
      <BoletaNombre>{modo.title}</BoletaNombre>
      <BoletaLinea>{modo.forma}</BoletaLinea>
      {!datos && !error && <BoletaVacia />}
      {!datos && error && <BoletaLinea>No pudimos leer tu rango: {error}</BoletaLinea>}
      {tipo && datos?.length === 0 && <BoletaLinea>Sin rango cargado</BoletaLinea>}
      {datos?.map((rango) => (
        <BoletaLinea key={rango.id}>
          {[
            `Del N.º ${conMiles(rango.rango_desde)} al N.º ${conMiles(rango.rango_hasta)}`,
            comoVa(rango),
          ]
            .filter(Boolean)
            .join(' · ')}
        </BoletaLinea>
      ))}
    </Boleta>
  );
}
