import type { Empresa } from '@/lib/api/filas';
import { type Ambiente, ambienteDeLaEmpresa, verificarCoherencia } from '@/lib/fiscal/ambientes';
import { empresaConIdentidad } from '@/lib/fiscal/emisor/identidadDelEmisor';
import type { Ubicacion } from '@/lib/fiscal/emisor/ubicaciones';
import { FalloDeEmision, fallaAl } from './resultados';
import { leerEmpresa, leerHora, leerLugar } from './servidor';

export interface Emisor {
  /** The company as a document from this place states it. */
  identidad: Empresa;
  lugar: Ubicacion | null;
  ambiente: Ambiente;
  /** The backend's clock: a phone with a wrong date would issue into a month long declared. */
  ahora: Date;
}

/**
 * Who issues a document, checked against the environment that it is made for. A place that could not
 * be read ends it here: the document would carry the codes and the numbers of another one.
 */
export async function leerEmisor(
  companyId: string,
  locationId: string | null | undefined,
  ambienteDelDocumento: string | null | undefined,
  exigeLugarActivo = false,
): Promise<Emisor> {
  const [empresa, suLugar, ahora] = await Promise.all([
    leerEmpresa(companyId).catch((error) => {
      throw fallaAl('No se pudo cargar la empresa', error);
    }),
    locationId
      ? leerLugar(locationId, companyId).catch((error) => {
          throw fallaAl('No se pudo leer el lugar de la venta', error);
        })
      : null,
    leerHora().catch((error) => {
      throw fallaAl('No se pudo leer la hora', error);
    }),
  ]);
  if (!empresa) throw new FalloDeEmision('No se pudo cargar la empresa.');
  const coherencia = verificarCoherencia(ambienteDelDocumento, empresa);
  if (!coherencia.ok)
    throw new FalloDeEmision(coherencia.motivo, {
      otroAmbiente: ambienteDeLaEmpresa(empresa) ?? undefined,
    });
  const lugar = exigeLugarActivo && !suLugar?.is_active ? null : suLugar;
  return {
    identidad: empresaConIdentidad(empresa, lugar),
    lugar,
    ambiente: coherencia.ambiente,
    ahora,
  };
}
