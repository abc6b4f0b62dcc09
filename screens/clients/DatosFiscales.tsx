/*
 * Lists a client's fiscal and contact data as rows that can be copied, leaving out what is blank,
 * or a hint to fill them in when nothing is left.
 */
import type { Cliente } from '@/lib/api/filas';
import { lugarEnNombres } from '@/lib/fiscal/territorio/lugarEnNombres';
import { nitConGuiones } from '@/lib/utils/texto/mascaras';
import { Chico, Dato, Grupo, Sec } from '@/ui';

/**
 * Blank parts are dropped before joining, so a client with only a municipality gives that name
 * alone, without leading commas.
 */
function direccionDe(cliente: Cliente): string {
  const { distrito, municipio } = lugarEnNombres(cliente);
  return [cliente.address?.trim(), distrito, municipio].filter(Boolean).join(', ');
}

export function DatosFiscales({ cliente }: { cliente: Cliente }) {
  // The filter drops missing and blank values, and its type guard narrows each pair to two
  // strings. The row marked as primero is therefore the first that survived, not always the NIT.
  const datos = [
    ['NIT', nitConGuiones(cliente.nit)],
    ['NRC', cliente.nrc?.trim()],
    ['Actividad económica', cliente.desc_actividad?.trim()],
    ['Dirección', direccionDe(cliente)],
    ['Correo para facturas', cliente.email?.trim()],
    ['Teléfono', cliente.phone?.trim()],
  ].filter((dato): dato is [string, string] => !!dato[1]);
  return (
    <>
      <Sec chica titulo="Datos fiscales" />
      {datos.length > 0 ? (
        <Grupo sinRayas style={{ paddingHorizontal: 16 }}>
          {datos.map(([etiqueta, valor], i) => (
            <Dato key={etiqueta} etiqueta={etiqueta} primero={i === 0} copiable>
              {valor}
            </Dato>
          ))}
        </Grupo>
      ) : (
        <Chico>Sin datos fiscales todavía. Agrégalos al editar el cliente.</Chico>
      )}
    </>
  );
}
