/*
 * Fills the place of an empty list with a message and, when there are any, a notice of documents
 * kept in the other environment. The filter's own message wins, then the one for a search or
 * filter without matches, then the welcome.
 */
import { StyleSheet, View } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { nombreDeAmbiente } from '@/lib/fiscal/ambientes';
import { useCarga } from '@/lib/hooks/useCarga';
import { contar } from '@/lib/utils/texto/contar';
import { Aviso, Vacio } from '@/ui';
import { type Filtro, TODAS } from './filas';
import { contarDelOtroAmbiente } from './servidor';

const NADA_ASI = {
  titulo: 'No se encontraron facturas',
  texto: 'Prueba con otra búsqueda o con otro filtro.',
};
/**
 * Shown only with no search and the `TODAS` filter, compared by identity: a copy of that filter
 * would bring up `NADA_ASI`.
 */
const NINGUNA = {
  arte: 'vacioFacturas',
  titulo: 'Aquí van tus facturas',
  texto: 'Cuando emitas la primera, la verás aquí con su sello de Hacienda.',
} as const;

interface Props {
  empresa: Empresa;
  filtro: Filtro;
  busqueda: string;
}

/** Why the list is empty; what was looked for may be in the other environment. */
export function SinDocumentos({ empresa, filtro, busqueda }: Props) {
  // The environment is a key too, because switching it changes which one is the other.
  const { datos: otros } = useCarga(
    () => contarDelOtroAmbiente(empresa),
    [empresa.id, empresa.mh_environment],
  );
  // `!!otros` hides the notice both while the count is unknown and when it is zero.
  return (
    <View style={e.vacio}>
      <Vacio {...(filtro.vacio ?? (busqueda || filtro !== TODAS ? NADA_ASI : NINGUNA))} />
      {!!otros && (
        <Aviso tono="neutro">
          {`Estás en ${nombreDeAmbiente(empresa.mh_environment)}. Tienes ${contar(otros, 'documento', 'documentos')} del otro ambiente que no aparecen aquí: los de pruebas no tienen valor legal, así que no se mezclan con los reales. Siguen guardados como evidencia de tu autorización ante Hacienda.`}
        </Aviso>
      )}
    </View>
  );
}

const e = StyleSheet.create({ vacio: { gap: 24, paddingTop: 40 } });
