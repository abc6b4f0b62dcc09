/*
 * Asks for the phone and email of the business. The form holds the phone as bare digits, eight at
 * most: ochoDigitos reduces what is typed or pasted, so 503 22223333 is kept as 22223333, and
 * telefonoConGuion groups it again for display.
 */
import { enGrupos } from '@/lib/utils/texto/mascaras';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { CampoDeTexto } from './CampoDeTexto';
import type { PropsDeGrupo } from './useFormulario';

/** A pasted number may bring its country code. */
const ochoDigitos = (texto: string) =>
  soloDigitos(texto)
    .replace(/^503(?=\d{8})/, '')
    .slice(0, 8);

export function CamposDeContacto({ formulario }: PropsDeGrupo) {
  return (
    <>
      <CampoDeTexto
        formulario={formulario}
        clave="phone"
        etiqueta="Teléfono"
        ayuda="8 dígitos: empieza con 2, 6 o 7."
        conVisto
        prefijo="+503"
        leer={ochoDigitos}
        mostrar={telefonoConGuion}
        keyboardType="number-pad"
      />
      <CampoDeTexto
        formulario={formulario}
        clave="email"
        etiqueta="Correo del negocio"
        ayuda="Sale en tus facturas electrónicas. Lo puedes cambiar después en Ajustes."
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
      />
    </>
  );
}

/**
 * Standing below its use is fine, as the component reads it at render, after the module has run.
 */
export const telefonoConGuion = (digitos: string) => enGrupos(digitos, [4, 4]);
