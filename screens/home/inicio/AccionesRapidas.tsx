import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Sec, Tile, Tiles } from '@/ui';
import type { NumerosDelMes } from '../reglas/numerosDelMes';
import { ConLinksDePago } from './ConLinksDePago';

interface Props {
  mes: NumerosDelMes | null;
  /** Of today. */
  borradores: number;
  ir: (ruta: 'PuntoDeVenta' | 'MisFacturas' | 'Clientes' | 'Catalogo' | 'Reportes') => () => void;
}

/** The ways into the areas of every day. */
export function AccionesRapidas({ mes, borradores, ir }: Props) {
  const sinEnviar = borradores > 0 ? ` · ${borradores} sin enviar` : '';
  return (
    <>
      <Sec titulo="Acciones rápidas" />
      <ConLinksDePago>
        <Tiles>
          <Tile
            ancha
            color="verde"
            arte="tilePos"
            titulo="Punto de Venta"
            texto="Vende y cobra desde tu teléfono"
            onPress={ir('PuntoDeVenta')}
          />
          <Tile
            color="azul"
            arte="tileFacturas"
            titulo="Mis facturas"
            texto={mes ? `${mes.documentos} este mes${sinEnviar}` : 'Todos tus documentos'}
            onPress={ir('MisFacturas')}
          />
          <Tile
            color="violeta"
            arte="tileClientes"
            titulo="Clientes"
            texto="Tu agenda, lista para facturar"
            onPress={ir('Clientes')}
          />
          <Tile
            color="naranja"
            arte="tileCatalogo"
            titulo="Catálogo"
            texto="Tus productos y sus precios"
            onPress={ir('Catalogo')}
          />
          <Tile
            color="rosa"
            arte="tileReportes"
            titulo="Reportes"
            texto={
              mes?.facturado ? `${formatCurrency(mes.facturado)} este mes` : 'Ventas, IVA y libros'
            }
            onPress={ir('Reportes')}
          />
        </Tiles>
      </ConLinksDePago>
    </>
  );
}
