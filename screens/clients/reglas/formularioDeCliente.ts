/*
 * Converts between a client's row and the form that edits it, and decides what a change of NIT
 * does and when the form may be saved. Fields are plain text while being edited: nulls become
 * blanks on the way in, and textoONull handles the blanks on the way out. The functions build new
 * objects instead of altering the ones they get, so the screen can use them directly as state
 * updates.
 */
import type { Cliente } from '@/lib/api/filas';
import { isGrandesContribuyente } from '@/lib/fiscal/catalogos/grandesContribuyentes';
import { lugarEnNombres } from '@/lib/fiscal/territorio/lugarEnNombres';
import { type LugarElegido, SIN_LUGAR } from '@/lib/fiscal/territorio/selectoresDeLugar';
import { errorDelNit } from '@/lib/utils/texto/errorDelNit';
import { formatoDeNit } from '@/lib/utils/texto/mascaras';
import { textoONull } from '@/lib/utils/texto/textoONull';
import type { DatosDeCliente } from '@/stores/useClientStore';

export interface FormularioDeCliente {
  nombre: string;
  comercial: string;
  nit: string;
  nrc: string;
  /**
   * Code and name are replaced as a pair, so they cannot come from different activities.
   */
  actividad: { codigo: string; nombre: string };
  grande: boolean;
  /** The switch went on by itself because the NIT is on the authority's list. */
  detectado: boolean;
  correo: string;
  telefono: string;
  lugar: LugarElegido;
  direccion: string;
}

/** The form after its NIT field changed. */
export function conNit(formulario: FormularioDeCliente, texto: string): FormularioDeCliente {
  const nit = formatoDeNit(texto);
  // A keystroke that leaves the formatted NIT as it was returns the same object, which React takes
  // as no change of state.
  if (nit === formulario.nit) return formulario;
  // Only a switch that is off can be turned on by detection. A client already saved as a large
  // contributor opens with grande true and detectado false, so the notice does not appear at each
  // edit.
  const seDetecta = !formulario.grande && isGrandesContribuyente(nit);
  return {
    ...formulario,
    nit,
    grande: formulario.grande || seDetecta,
    detectado: formulario.detectado || seDetecta,
  };
}

/**
 * An existing client starts with a blank NIT and receives its own through conNit, so the stored
 * number gets the same format and the same look-up as one typed by hand. That may turn the switch
 * on for a client saved with it off.
 */
export function formularioDe(cliente: Cliente | undefined, nombre = ''): FormularioDeCliente {
  const vacio: FormularioDeCliente = {
    nombre,
    comercial: '',
    nit: '',
    nrc: '',
    actividad: { codigo: '', nombre: '' },
    grande: false,
    detectado: false,
    correo: '',
    telefono: '',
    lugar: SIN_LUGAR,
    direccion: '',
  };
  // The nombre parameter serves only the new form; an existing client keeps its own name.
  if (!cliente) return vacio;
  return conNit(
    // Each field by its name: one that is forgotten here would be emptied by the next save.
    {
      nit: '',
      detectado: false,
      nombre: cliente.name,
      comercial: cliente.commercial_name ?? '',
      nrc: cliente.nrc ?? '',
      actividad: { codigo: cliente.cod_actividad ?? '', nombre: cliente.desc_actividad ?? '' },
      grande: cliente.is_grande_contribuyente,
      correo: cliente.email ?? '',
      telefono: cliente.phone ?? '',
      lugar: lugarEnNombres(cliente),
      direccion: cliente.address ?? '',
    },
    cliente.nit ?? '',
  );
}

/**
 * Uses the same check that the NIT field displays, so a NIT that prevents saving also shows its
 * error. A name made only of spaces counts as missing.
 */
export const sePuedeGuardar = ({ nombre, nit }: FormularioDeCliente): boolean =>
  nombre.trim() !== '' && errorDelNit(nit) === null;

/** The row's columns as the form shows them: an emptied field empties its column. */
export function datosDelFormulario(
  formulario: FormularioDeCliente,
): DatosDeCliente & { name: string } {
  const { actividad, lugar } = formulario;
  // The name is trimmed but not turned into null: its type demands a string, and sePuedeGuardar
  // has asked for a non-blank one before the screen gets here. The detectado flag is left out, as
  // it only serves the form.
  return {
    name: formulario.nombre.trim(),
    commercial_name: textoONull(formulario.comercial),
    nit: textoONull(formulario.nit),
    nrc: textoONull(formulario.nrc),
    cod_actividad: textoONull(actividad.codigo),
    desc_actividad: textoONull(actividad.nombre),
    email: textoONull(formulario.correo),
    phone: textoONull(formulario.telefono),
    department: textoONull(lugar.departamento),
    municipality: textoONull(lugar.municipio),
    distrito: textoONull(lugar.distrito),
    address: textoONull(formulario.direccion),
    is_grande_contribuyente: formulario.grande,
  };
}
