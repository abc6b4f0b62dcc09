/*
 * Shows notices, toasts and system alerts with the tones and actions they accept. Handlers that
 * report do so through one piece of state, the name of the last thing touched, which is printed in
 * the heading of the first section. That makes it possible to see which part of a notice answered
 * a tap. Nothing is dismissed or deleted: a handler changes the heading or opens an alert.
 */
import { useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { Aviso, Boton, Fuerte, LineaDeAviso, Toast } from '@/ui';
import { Hoja, Muestra } from '../Muestra';

export default function Avisos() {
  // Reads 'nada' until a reporting handler runs, then keeps the latest name alone, with no
  // history.
  const [ultimo, setUltimo] = useState('nada');
  // Returns a handler instead of acting, so `tocar('enlace')` can be called while rendering
  // without setting state; the name is stored when the returned function runs.
  const tocar = (que: string) => () => setUltimo(que);
  // The certificate notice has a handler for its link and another for the whole card, with
  // different names, so the heading tells 'enlace' from 'tarjeta'. In the second alert both
  // choices report as well. The last toast sits outside the sections because it is the floating
  // one.
  return (
    <Hoja titulo="Avisos">
      <Muestra de={`Avisos · ${ultimo}`}>
        <Aviso tono="ok" titulo="Hacienda está en línea">
          Tus documentos salen al momento.
        </Aviso>
        <Aviso
          titulo="Falta tu certificado"
          accion={{ texto: 'Activar', onPress: tocar('enlace') }}
          onPress={tocar('tarjeta')}
          testID="tarjeta"
        >
          Sin él no puedes firmar.
        </Aviso>
        <Aviso tono="warn" titulo="Tienes 3 documentos en espera" onPress={tocar('espera')}>
          Se enviarán solos cuando vuelva la conexión.
        </Aviso>
        <Aviso tono="error" titulo="Hacienda rechazó el documento" alCerrar={tocar('cerrar')}>
          <LineaDeAviso>
            El campo <Fuerte>NIT</Fuerte> no existe en el registro.
          </LineaDeAviso>
        </Aviso>
        <Aviso
          tono="neutro"
          titulo="¿Enviar por correo?"
          botones={
            <>
              <Boton tamano="p">Enviar</Boton>
              <Boton tamano="p" variante="texto">
                Ahora no
              </Boton>
            </>
          }
        />
        <Aviso tono="ok" compacto titulo="Ya se la enviamos a rosa@correo.sv" />
      </Muestra>
      <Muestra de="Toast">
        <Toast>Cliente guardado</Toast>
        <Toast color="amarillo" icono="reloj">
          El certificado sigue en revisión y puede tardar hasta mañana
        </Toast>
      </Muestra>
      <Muestra de="Alertas">
        <Boton variante="suave" onPress={() => showAlert('Listo', 'Se guardó tu negocio.')}>
          Alerta simple
        </Boton>
        <Boton
          variante="suave"
          onPress={() =>
            showAlert('¿Eliminar a Rosa Martínez?', 'Sus ventas quedan en tus reportes.', [
              { text: 'Cancelar', style: 'cancel', onPress: tocar('cancelar') },
              { text: 'Eliminar', style: 'destructive', onPress: tocar('eliminar') },
            ])
          }
        >
          Alerta con peligro
        </Boton>
      </Muestra>
      <Toast flota>Agregado</Toast>
    </Hoja>
  );
}
