import { useState } from 'react';
import type { Empresa } from '@/lib/api/filas';
import { nombreDelTipo, TIPO_ESTABLECIMIENTO } from '@/lib/fiscal/catalogos/establecimientos';
import { loQueLeFalta, type Ubicacion } from '@/lib/fiscal/emisor/ubicaciones';
import type { useCarga } from '@/lib/hooks/useCarga';
import { HojaDeSucursal } from '@/screens/setup/lugares/HojaDeSucursal';
import { hayCasaMatriz, type LugarNuevo } from '@/screens/setup/lugares/reglas/formularioDeLugar';
import { useProfileStore } from '@/stores/useProfileStore';
import { Aviso, Boton, Cab, Cargando, Cuerpo, Fila, Lista, NoCargo, Redondo, Vacio } from '@/ui';
import { e } from './estilos';

export type LugaresLeidos = ReturnType<typeof useCarga<Ubicacion[]>>;

function FilaDeLugar({ lugar, onPress }: { lugar: Ubicacion; onPress: () => void }) {
  const { name, address, tipo_establecimiento, cod_establecimiento, cod_punto_venta } = lugar;
  const faltas = loQueLeFalta(lugar);
  const lista = faltas.length === 0;
  const partes = [
    nombreDelTipo(tipo_establecimiento),
    cod_establecimiento && cod_establecimiento + (cod_punto_venta ?? ''),
    lista ? address : `factura como casa matriz hasta completar: ${faltas.join(', ')}`,
  ];
  return (
    <Fila
      icono={tipo_establecimiento === TIPO_ESTABLECIMIENTO.CASA_MATRIZ ? 'tienda' : 'ubicacion'}
      color={lista ? 'naranja' : 'amarillo'}
      titulo={name || 'Sin nombre'}
      detalle={partes.filter(Boolean).join(' · ')}
      detalleLibre
      estado={lista ? { tono: 'ok', texto: 'Lista' } : { tono: 'espera', texto: 'Incompleta' }}
      flecha
      onPress={onPress}
    />
  );
}

interface Props {
  empresa: Empresa;
  lugares: LugaresLeidos;
  alVolver: () => void;
}

export function VistaDeLugares({ empresa, lugares: { datos, error, recargar }, alVolver }: Props) {
  const [hoja, setHoja] = useState<{ editando?: Ubicacion; inicial: LugarNuevo } | null>(null);
  const lista = error ? null : datos;
  const primero = lista?.[0];
  const registrarMatriz = () => setHoja({ inicial: 'casa_matriz' });
  return (
    <>
      <Cuerpo>
        <Cab
          titulo="Tus lugares"
          alVolver={alVolver}
          derecha={
            primero && (
              <Redondo
                icono="mas"
                etiqueta="Nueva sucursal"
                onPress={() => setHoja({ inicial: 'sucursal' })}
              />
            )
          }
        />
        {error && (
          <NoCargo titulo="No pudimos leer tus lugares" alReintentar={recargar} style={e.bloque}>
            {error}
          </NoCargo>
        )}
        {!lista && !error && <Cargando />}
        {lista?.length === 0 && (
          <Vacio
            titulo="Registra tu casa matriz"
            texto="Cada factura le dice a Hacienda dónde ocurrió la venta. Empieza por tu local principal: lo llenamos con los datos de tu negocio."
            style={e.bloque}
          >
            <Boton onPress={registrarMatriz}>Registrar mi casa matriz</Boton>
          </Vacio>
        )}
        {primero && !hayCasaMatriz(lista) && (
          <Aviso
            tono="warn"
            titulo="Falta tu casa matriz"
            accion={{ texto: 'Registrar', onPress: registrarMatriz }}
            style={e.bloque}
          >
            {`Sin ella, las ventas que hagas tú se anotan en «${primero.name}».`}
          </Aviso>
        )}
        <Lista style={e.junto}>
          {lista?.map((lugar) => (
            <FilaDeLugar
              key={lugar.id}
              lugar={lugar}
              onPress={() => setHoja({ editando: lugar, inicial: 'sucursal' })}
            />
          ))}
        </Lista>
      </Cuerpo>
      <HojaDeSucursal
        visible={!!hoja}
        {...hoja}
        empresa={empresa}
        ubicaciones={datos ?? []}
        onClose={() => setHoja(null)}
        onGuardada={() => {
          recargar();
          // The main house's address is the business's own.
          useProfileStore.getState().loadCompany();
        }}
      />
    </>
  );
}
