/*
 * Draws the settings screen from the user, company and role held in stores. Most rows lead to a
 * screen of their own, while the credentials row and the sign-out button open sheets over this
 * one. The company is loaded again whenever the screen gains focus, so changes made on a screen
 * opened from here show on the way back. The role decides which rows can be pressed and how
 * several are worded.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { type PasoDeCobros, pasoDeCobros } from '@/lib/cobros/pasoDeCobros';
import { CORREO_DE_SOPORTE, WEB_HOST } from '@/lib/config';
import { compartirTexto } from '@/lib/device/compartirTexto';
import { copiarTexto } from '@/lib/device/copiarTexto';
import { showAlert } from '@/lib/device/showAlert';
import { nombreDeAmbiente } from '@/lib/fiscal/ambientes';
import type { PropsDe } from '@/lib/navegacion';
import { CambiarCorreo } from '@/screens/auth/correo/CambiarCorreo';
import { useAuthStore } from '@/stores/useAuthStore';
import { useNumeracionPendiente } from '@/stores/useNumeracionPendiente';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import {
  Av,
  BarraDeAbajo,
  Boton,
  Cuerpo,
  Fila,
  Grupo,
  H1,
  Icono,
  Pantalla,
  Pastilla,
  Sec,
  toque,
  useSenalDeRed,
} from '@/ui';
import { Sello } from '@/ui/onboarding/Sello';
import { app } from '@/ui/tokens';
import { HojaDeCredenciales } from './ajustes/HojaDeCredenciales';
import { HojaDeSalida } from './ajustes/HojaDeSalida';

/**
 * Typed as a Record over PasoDeCobros, so a step added to that union does not compile until it has
 * a text here. The key comes from pasoDeCobros, which is also called while there is no company
 * yet.
 */
const COBROS: Record<PasoDeCobros, string> = {
  listo: 'Cobros activos: tu link, tarifa e historial',
  tarifa: 'Falta un paso: acepta tu tarifa',
  conectar: 'Conecta tu Wompi para cobrar con tarjeta',
};

/**
 * Keyed by the values of numeracion_origen. A company without an origin never reaches this table:
 * its row asks the question instead.
 */
const NUMERACION = {
  heredada: 'Continúa la de tu sistema anterior',
  desde_cero: 'Empezó en Quintavela',
};

/** Most browsers on a computer have nowhere to share to: there it is copied. */
async function compartirLink({ id, legal_name }: Empresa) {
  // The company id is the last part of the path, so the link does not change when the business is
  // renamed. Only the sentence around it uses the name, with 'mi negocio' when that is empty.
  const link = `${WEB_HOST}/t/${id}`;
  // The await is what brings a rejected share into the catch. Returning the promise without it
  // would let the failure pass by and skip the copy.
  try {
    await compartirTexto(`Paga en ${legal_name || 'mi negocio'} con un toque: ${link}`);
  } catch {
    // Copies the bare link, not the sentence. Both outcomes go to one then: if copying fails as
    // well, the second handler shows the link in the alert, where it can still be read.
    copiarTexto(link).then(
      () => showAlert('Link copiado', 'Pégalo donde quieras compartirlo.'),
      () => showAlert('Tu link de cobro', link),
    );
  }
}

/**
 * Used as condition && falta(...): a false condition leaves derecha without a pill.
 */
const falta = (texto: string) => <Pastilla tono="espera">{texto}</Pastilla>;

export function AjustesScreen({ navigation }: PropsDe<'Ajustes'>) {
  const usuario = useAuthStore((s) => s.user);
  const empresa = useProfileStore((s) => s.company);
  const preguntaNumeracion = useNumeracionPendiente();
  const senal = useSenalDeRed();
  // One value for both sheets, so they can never be open together. Null means neither.
  const [hoja, setHoja] = useState<'credenciales' | 'salida' | null>(null);
  const cerrar = () => setHoja(null);

  // The effect runs on each focus and also whenever its callback changes. Without useCallback a
  // new function on every render would start another load, and the store update after it another
  // render, in a loop.
  useFocusEffect(
    useCallback(() => {
      // Read through getState, so the effect has no dependency on the store. The braces matter: an
      // effect may return only a cleanup function, and a short arrow would hand back whatever
      // loadCompany returns.
      useProfileStore.getState().loadCompany();
    }, []),
  );

  const { esDueno } = useRol();
  // Uses || so that an empty name falls through as a missing one does: with no commercial name the
  // legal name shows, and with neither, 'Mi negocio'.
  const nombre = empresa?.commercial_name || empresa?.legal_name || 'Mi negocio';
  // False while no company is loaded. Being a const, it also lets TypeScript know that empresa
  // exists in the last branch below, which reads it without a question mark.
  const conClave = !!empresa?.has_mh_credentials;
  // The order counts. Whoever is not the owner gets the first text whatever is stored; then a
  // missing password comes before a missing environment. With a password but no environment the
  // row reads 'Contraseña guardada · falta tu firma'.
  const detalleDeCredenciales = !esDueno
    ? 'Las cambia el dueño del negocio'
    : !conClave
      ? 'Falta tu contraseña de Hacienda'
      : `Contraseña guardada · ${empresa.mh_environment ? nombreDeAmbiente(empresa.mh_environment) : 'falta tu firma'}`;
  // Returns the handler instead of navigating, so ir('Avisos') can be written in the JSX without
  // running during render. The touch feedback comes first, on the tap itself.
  const ir = (ruta: Destino) => () => {
    toque();
    navigation.navigate(ruta);
  };

  // For anyone but the owner the credentials row loses its arrow and its handler, and the
  // numbering row is left out. The two sheets are mounted differently: the one for signing out
  // stays in the tree and follows visible, while the credentials one exists only while chosen and
  // with a company loaded, so closing it discards its local state.
  return (
    <Pantalla>
      <Cuerpo conBarra>
        <H1>Ajustes</H1>
        <Grupo style={e.negocio}>
          <Fila
            izquierda={
              empresa?.logo_url ? (
                <Image source={{ uri: empresa.logo_url }} style={e.logo} />
              ) : (
                <Av nombre={nombre} tinte="verde" />
              )
            }
            titulo={nombre}
            detalle={empresa?.nit ? `NIT ${empresa.nit}` : 'Logo, datos y clasificación fiscal'}
            accessibilityLabel={`Mi negocio: ${nombre}`}
            onPress={ir('MiNegocio')}
          />
        </Grupo>

        <Sec chica titulo="Hacienda" />
        <Grupo>
          <Fila
            icono="candado"
            color={conClave ? 'azul' : 'amarillo'}
            titulo="Credenciales del MH"
            detalle={detalleDeCredenciales}
            detalleLibre
            derecha={esDueno && !conClave && falta('Falta')}
            flecha={esDueno}
            onPress={esDueno ? () => setHoja('credenciales') : undefined}
          />
          {esDueno && empresa && (
            <Fila
              icono="numeral"
              color="indigo"
              titulo="Numeración de tus facturas"
              tituloLibre
              detalleLibre
              detalle={
                empresa.numeracion_origen
                  ? NUMERACION[empresa.numeracion_origen]
                  : '¿Venías de otro sistema? Cuéntanos'
              }
              derecha={preguntaNumeracion && falta('Pendiente')}
              flecha
              onPress={ir('ContinuarNumeracion')}
            />
          )}
        </Grupo>

        <Sec chica titulo="Cobros" />
        <Grupo>
          <Fila
            icono="tarjeta"
            color="verde"
            titulo="Método de cobros"
            detalle={COBROS[pasoDeCobros(empresa)]}
            detalleLibre
            onPress={ir('MetodoCobros')}
          />
          {empresa?.payments_enabled && (
            <Fila
              icono="enlace"
              color="violeta"
              titulo="Mi link de cobro"
              detalle="Compártelo, imprímelo o ponlo en un tag"
              detalleLibre
              derecha={<Icono nombre="compartir" tamano={18} color={app.texto3} />}
              accessibilityHint="Abre las opciones para compartir tu link"
              onPress={() => compartirLink(empresa)}
            />
          )}
        </Grupo>

        <Sec chica titulo="Tu cuenta" />
        <Grupo>
          <CambiarCorreo
            companyId={empresa?.id}
            correo={usuario?.email}
            esDueno={esDueno}
            alCambiar={useProfileStore.getState().loadCompany}
          />
          <Fila
            icono="aparato"
            color="turquesa"
            titulo="Dónde está abierta tu cuenta"
            tituloLibre
            detalle={esDueno ? 'La tuya y la de tu equipo' : 'Cierra el aparato que no reconozcas'}
            detalleLibre
            onPress={ir('Sesiones')}
          />
          <Fila
            icono="campana"
            color="naranja"
            titulo="Avisos en este aparato"
            detalleLibre
            detalle={
              esDueno
                ? 'Cuando tu equipo entra o marca entrada'
                : 'Activa los avisos de Quintavela aquí'
            }
            onPress={ir('Avisos')}
          />
        </Grupo>

        <Sec chica titulo="Ayuda" />
        <Grupo>
          <Fila
            icono="pregunta"
            color="azul"
            titulo="Centro de soporte"
            detalle={CORREO_DE_SOPORTE}
            onPress={ir('Soporte')}
          />
          <Fila
            icono="destello"
            color="violeta"
            titulo="Explorar Quintavela"
            detalle="Todo lo que puedes hacer"
            onPress={ir('Explorar')}
          />
        </Grupo>

        <Boton variante="peligro" onPress={() => setHoja('salida')} style={e.salir}>
          Cerrar sesión en este aparato
        </Boton>
        <Grupo style={e.eliminar}>
          <Fila
            icono="basura"
            color="rojo"
            titulo="Eliminar mi cuenta"
            detalle={`${esDueno ? 'Tu cuenta y tu negocio' : 'Tu acceso y tus datos'}, con 30 días para arrepentirte`}
            detalleLibre
            onPress={ir('EliminarCuenta')}
          />
        </Grupo>
        <View style={e.sello}>
          <Sello tamano={40} />
        </View>
      </Cuerpo>
      <BarraDeAbajo activa="Ajustes" senal={senal} />
      <HojaDeSalida visible={hoja === 'salida'} alCerrar={cerrar} navigation={navigation} />
      {empresa && hoja === 'credenciales' && (
        <HojaDeCredenciales empresa={empresa} alCerrar={cerrar} navigation={navigation} />
      )}
    </Pantalla>
  );
}

/**
 * The routes that ir may open. It passes no params, so a route that requires some does not belong
 * here.
 */
type Destino =
  | 'MiNegocio'
  | 'ContinuarNumeracion'
  | 'MetodoCobros'
  | 'Sesiones'
  | 'Avisos'
  | 'Soporte'
  | 'Explorar'
  | 'EliminarCuenta';

/**
 * The logo's radius is half its side, which makes it a circle; change the three numbers together.
 */
const e = StyleSheet.create({
  negocio: { marginTop: 20 },
  logo: { width: 40, height: 40, borderRadius: 20 },
  salir: { marginTop: 34 },
  eliminar: { marginTop: 14 },
  sello: { alignItems: 'center', marginTop: 34 },
});
