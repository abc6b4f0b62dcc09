import { Linking } from 'react-native';
import { CHAT_DE_WHATSAPP } from '../config';
import { soloDigitos } from '../utils/texto/soloDigitos';
import { showAlert } from './showAlert';

/** A chat with a phone number, with a message ready to be sent; without a number the person picks one. */
export function enlaceDeWhatsApp(telefono: string, mensaje = ''): string {
  const digitos = soloDigitos(telefono);
  const numero = !digitos || digitos.startsWith('503') ? digitos : `503${digitos}`;
  return `${CHAT_DE_WHATSAPP}${numero}${mensaje && `?text=${encodeURIComponent(mensaje)}`}`;
}

/** Hands an address to the app that it belongs to, and tells when there is none. */
export function abrirFuera(direccion: string): void {
  Linking.openURL(direccion).catch(() =>
    showAlert('No se pudo abrir', 'Este aparato no tiene una app para eso.'),
  );
}
