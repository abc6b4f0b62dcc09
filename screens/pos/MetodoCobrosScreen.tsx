/*
 * Shows how a business takes card payments, with the company in the profile store deciding what
 * appears: payments_enabled picks between the connected and the inactive notice, and a connected
 * company without cobros_enabled is also asked to accept the fee. Three reads keyed by the company
 * id bring the month's figures, the commissions and whether the last charge was real. They reload
 * together when payment_intents changes, while pulling the screen down also reads the company
 * again. Accepting the fee ends with that same company reading, which is what removes the request.
 */
import { StyleSheet } from 'react-native';
import { porcientoEscrito, TARIFA_DE_COBROS } from '@/lib/cobros/tarifa';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCambios } from '@/lib/hooks/useCambios';
import { useCarga } from '@/lib/hooks/useCarga';
import type { PropsDe } from '@/lib/navegacion';
import { aCentavos, aDolares, proporcion } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Aviso,
  Boton,
  Cab,
  Cargando,
  Chico,
  Cuerpo,
  Fila,
  Grupo,
  Pantalla,
  Sec,
  Stats,
} from '@/ui';
import { aceptarTarifa, NoSeAceptoLaTarifa } from './cobros/servidor';
import { useLinksDePago } from './links/useLinksDePago';
import { Comisiones } from './metodos/Comisiones';
import { ComoTePagan } from './metodos/ComoTePagan';
import { MiLinkDeCobro } from './metodos/MiLinkDeCobro';
import { leerComisiones, leerEsteMes, leerSiEsProductivo } from './metodos/servidor';

const TARIFA = porcientoEscrito(TARIFA_DE_COBROS);
/**
 * Stands in for figures that have not been read, so that they are not taken for a real zero: a
 * month read with no charges shows 0 instead.
 */
const SIN_LEER = '—';

/**
 * Works in whole cents so that the share is not taken on a fractional dollar amount. If porciento
 * were 3, a volume of 200 dollars would go in as 20000 cents, give 600 and come back as 6 dollars.
 */
const comisionDe = (volumen: number) =>
  aDolares(proporcion(aCentavos(volumen), TARIFA_DE_COBROS.porciento, 100));

/**
 * Mounted while the company is connected but its cobros_enabled is not set. It keeps no flag of
 * its own: the parent drops it once the store holds a company with the fee accepted.
 */
function FaltaLaTarifa({ empresaId }: { empresaId: string }) {
  const aceptarTerminos = useAccion(
    async () => {
      // Read at the moment of the press, without subscribing to the store. With no profile there
      // is no user id for the consent record, so the action ends with nothing written and no
      // alert.
      const { profile, loadCompany } = useProfileStore.getState();
      if (!profile) return;
      // Throws unless both the consent and the switch were saved, so the company reading and the
      // success alert come after a real activation. Pressing again after a half-done attempt is
      // fine: the consent already stored is found and not inserted twice.
      await aceptarTarifa(empresaId, profile.id);
      await loadCompany();
      // Said from here: with the company read again, this notice is gone.
      showAlert(
        'Cobros activados',
        `Tu tarifa es ${TARIFA} por venta con tarjeta, sin cargo fijo. Se suma a tu factura mensual.`,
      );
    },
    {
      // The message of NoSeAceptoLaTarifa is written for the user and shown as it is. Other
      // errors, such as a failed company reading, get the general sentence.
      alFallar: (mensaje, error) =>
        showAlert(
          'No se pudo activar',
          error instanceof NoSeAceptoLaTarifa ? mensaje : 'Inténtalo de nuevo.',
        ),
    },
  );
  return (
    <Aviso
      tono="warn"
      icono="escudo"
      titulo="Un paso más: activa tu tarifa"
      style={e.junto}
      botones={
        <Boton
          tamano="m"
          cargando={aceptarTerminos.ocupado}
          onPress={() => aceptarTerminos.hacer()}
          style={e.ancho}
        >
          Aceptar términos y activar
        </Boton>
      }
    >
      {`Acepta los Términos del Servicio de Cobro para dejar todo en regla. Tu tarifa es ${TARIFA} por venta, sin cargo fijo, sumada a tu factura mensual.`}
    </Aviso>
  );
}

/** How the business gets paid, what its card charges came to and what they cost. */
export function MetodoCobrosScreen({ navigation }: PropsDe<'MetodoCobros'>) {
  const empresa = useProfileStore((s) => s.company);
  const loadCompany = useProfileStore((s) => s.loadCompany);
  // Undefined until there is a company. The three reads below then give null instead of asking the
  // server without an id.
  const id = empresa?.id;
  const conectado = !!empresa?.payments_enabled;
  // The date is taken inside the loader, so a reload on a screen left open past the end of the
  // month asks with the new date.
  const mes = useCarga(async () => (id ? leerEsteMes(id, new Date()) : null), [id]);
  const comisiones = useCarga(async () => (id ? leerComisiones(id) : null), [id]);
  const productivo = useCarga(async () => (id ? leerSiEsProductivo(id) : null), [id]);
  // Compared with false on purpose: while the answer is null or not there yet, the notice stays
  // green and simply leaves out "En producción."
  const dePrueba = productivo.datos === false;
  // The hook has to run on each render, connected or not, so the connection goes in as activo and
  // is not a condition around the call.
  const { vivos, porCobrar } = useLinksDePago({ activo: conectado }).resumen;
  const cargarCifras = () =>
    Promise.all([mes.recargar(), comisiones.recargar(), productivo.recargar()]);
  useCambios(['payment_intents'], id, cargarCifras);
  // The company is added here because the notices depend on its flags, which cargarCifras does not
  // read again.
  const refrescar = () => Promise.all([cargarCifras(), loadCompany()]);
  const irAWompi = () => navigation.navigate('ConectaWompi');
  // While figures are at hand, a reload shows no spinner. The one at the end of the screen is for
  // a month that is loading with neither figures nor an error.
  const cifras = mes.datos;

  return (
    <Pantalla>
      <Cuerpo alRecargar={refrescar}>
        <Cab titulo="Métodos de cobro" />
        {conectado ? (
          <Aviso
            tono={dePrueba ? 'warn' : 'ok'}
            titulo="Wompi conectado"
            accion={{ texto: 'Editar', onPress: irAWompi }}
            style={e.bloque}
          >
            {dePrueba
              ? 'Tu último cobro fue de prueba y no entró dinero. Para cobrar de verdad, pasa tu cuenta de Wompi a producción.'
              : `El dinero cae directo a tu banco.${productivo.datos ? ' En producción.' : ''}`}
          </Aviso>
        ) : (
          <Aviso
            tono="warn"
            icono="tarjeta"
            titulo="Cobros con tarjeta inactivos"
            style={e.bloque}
            botones={
              <Boton tamano="m" onPress={irAWompi} style={e.ancho}>
                Conectar mi Wompi y activar cobros
              </Boton>
            }
          >
            Conecta tu Wompi una vez y cobra sin terminal.
          </Aviso>
        )}
        {empresa && conectado && !empresa.cobros_enabled && (
          <FaltaLaTarifa empresaId={empresa.id} />
        )}

        <Sec chica titulo="Este mes" />
        <Stats
          datos={[
            { etiqueta: 'Cobros', valor: cifras ? String(cifras.cuantos) : SIN_LEER },
            { etiqueta: 'Volumen', valor: cifras ? formatCurrency(cifras.volumen) : SIN_LEER },
            {
              etiqueta: `Comisión ${TARIFA}`,
              valor: cifras ? formatCurrency(comisionDe(cifras.volumen)) : SIN_LEER,
            },
          ]}
        />
        <ComoTePagan conectado={conectado} />
        {conectado && (
          <Boton
            variante="verde"
            icono="rayo"
            onPress={() => navigation.navigate('VentaRapida')}
            style={e.bloque}
          >
            Cobrar ahora
          </Boton>
        )}
        {empresa && conectado && <MiLinkDeCobro empresa={empresa} />}

        <Sec chica titulo="Tu tarifa" />
        <Grupo>
          <Fila
            icono="porcentaje"
            color="amarillo"
            titulo="Por cada cobro con tarjeta"
            valor={TARIFA}
          />
        </Grupo>
        <Chico style={e.nota}>
          Sin cargo fijo. La comisión de Wompi la cobra tu banco por separado; la tarifa de
          Quintavela se suma a tu factura mensual.
        </Chico>
        {!!comisiones.datos?.length && <Comisiones comisiones={comisiones.datos} />}

        {conectado && (
          <Grupo style={e.bloque}>
            <Fila
              icono="enlace"
              color="violeta"
              titulo="Links de pago"
              detalle={
                vivos.length > 0
                  ? `${vivos.length} esperando · ${formatCurrency(porCobrar)}`
                  : 'Los que esperan pago y los pagados, en vivo'
              }
              detalleLibre
              onPress={() => navigation.navigate('LinksDePago')}
            />
            <Fila
              icono="llave"
              color="gris"
              titulo="Actualizar credenciales de Wompi"
              onPress={irAWompi}
            />
          </Grupo>
        )}
        {!!id && mes.cargando && !cifras && !mes.error && <Cargando alto={60} />}
      </Cuerpo>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  bloque: { marginTop: 20 },
  junto: { marginTop: 10 },
  ancho: { flex: 1 },
  nota: { marginTop: 10, marginHorizontal: 4 },
});
