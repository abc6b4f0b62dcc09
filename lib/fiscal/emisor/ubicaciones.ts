/*
 * Prepares a company's places to issue documents: it proposes free codes, names what a stored
 * place lacks, previews its first control number, and checks and converts the editor's form. Texts
 * and codes are trimmed, and codes put in capitals, before they are compared or stored, so the
 * review and the saved row see the same values. `filaParaGuardar` rejects nothing, so
 * `revisarSucursal` has to come first and return an empty list.
 */
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { textoONull } from '@/lib/utils/texto/textoONull';
import {
  codigoDeEstablecimiento,
  letraDelTipo,
  nombreDelTipo,
  PATRON_ESTABLECIMIENTO,
  PATRON_PUNTO_VENTA,
  TIPO_ESTABLECIMIENTO,
} from '../catalogos/establecimientos';

/** A place of the company, one row of `locations`. */
export interface Ubicacion {
  id: string;
  company_id: string;
  name: string;
  address: string;
  phone: string | null;
  is_active: boolean;
  is_main: boolean;
  tipo_establecimiento: string | null;
  cod_establecimiento: string | null;
  cod_punto_venta: string | null;
  /** Codes that the authority assigned, if it did. */
  cod_establecimiento_mh: string | null;
  cod_punto_venta_mh: string | null;
  department: string | null;
  municipality: string | null;
  distrito_name: string | null;
  department_code: string | null;
  municipality_code: string | null;
  distrito_code: string | null;
}

/**
 * Names the same columns as `Ubicacion`. It is plain text that the compiler does not compare with
 * the interface, so a new field has to be added to both.
 */
export const COLUMNAS_UBICACION =
  'id, company_id, name, address, phone, is_active, is_main, tipo_establecimiento, cod_establecimiento, cod_punto_venta, cod_establecimiento_mh, cod_punto_venta_mh, department, municipality, distrito_name, department_code, municipality_code, distrito_code';

/** What the editor of places holds while somebody types. */
export interface FormularioDeUbicacion {
  nombre: string;
  direccion: string;
  tipo: string;
  departmentCode: string;
  municipalityCode: string;
  distritoCode: string;
  codEstable: string;
  codPuntoVenta: string;
  codEstableMH: string;
  codPuntoVentaMH: string;
  telefono: string;
}

export interface ProblemaDeUbicacion {
  campo: keyof FormularioDeUbicacion;
  mensaje: string;
}

type Codigos = Pick<
  Ubicacion,
  'cod_establecimiento' | 'cod_punto_venta' | 'cod_establecimiento_mh' | 'cod_punto_venta_mh'
>;
type OtroLugar = Pick<
  Ubicacion,
  'is_active' | 'tipo_establecimiento' | 'cod_establecimiento' | 'cod_punto_venta'
>;

/**
 * Turns null and blank values into '', so callers can test length or truth without a null check.
 */
const texto = (valor: unknown) => textoONull(valor) ?? '';
const codigo = (valor: unknown) => texto(valor).toUpperCase();

/**
 * For an unknown kind the prefix is empty and any well-formed code passes; callers report the kind
 * in a check of its own.
 */
const esCodigoDelTipo = (valor: string, tipo: unknown) =>
  PATRON_ESTABLECIMIENTO.test(valor) && valor.startsWith(letraDelTipo(tipo) ?? '');

/** The lowest free code of a kind; null when there is none left. */
export function siguienteCodigo(
  tipo: string,
  enUso: readonly (string | null | undefined)[],
): string | null {
  // Tidied like the stored codes, so " s002 " blocks S002. Null entries become blank text, which
  // equals no code.
  const ocupados = new Set(enUso.map(codigo));
  // There is no upper bound here: the loop ends at the first free code, or when
  // `codigoDeEstablecimiento` returns null because the kind is unknown or its numbers have run
  // out.
  for (let numero = 1; ; numero += 1) {
    const libre = codigoDeEstablecimiento(tipo, numero);
    if (libre === null || !ocupados.has(libre)) return libre;
  }
}

/** What a place still needs before documents go out under its own name. */
export function loQueLeFalta(lugar: Ubicacion): string[] {
  // The three codes count as one item: a single blank among them reports the whole territory.
  const territorio = [lugar.department_code, lugar.municipality_code, lugar.distrito_code];
  const faltas: [boolean, string][] = [
    [letraDelTipo(lugar.tipo_establecimiento) === null, 'el tipo de lugar'],
    [
      !esCodigoDelTipo(codigo(lugar.cod_establecimiento), lugar.tipo_establecimiento),
      'su código de establecimiento',
    ],
    [!PATRON_PUNTO_VENTA.test(codigo(lugar.cod_punto_venta)), 'su punto de venta'],
    [!texto(lugar.address), 'la dirección'],
    [!territorio.every(texto), 'departamento, municipio y distrito'],
  ];
  return faltas.filter(([falta]) => falta).map(([, frase]) => frase);
}

/** The control number of the place's first Factura. */
export function comoSaleEnLaFactura(lugar: Codigos): string {
  // `||` and not `??`, because `codigo` yields blank text and never null. Each half is chosen on
  // its own: an authority code S009 beside an own point of sale p003 gives S009P003.
  const establecimiento =
    codigo(lugar.cod_establecimiento_mh) || codigo(lugar.cod_establecimiento) || 'M001';
  const punto = codigo(lugar.cod_punto_venta_mh) || codigo(lugar.cod_punto_venta) || 'P001';
  return `DTE-01-${establecimiento}${punto}-000000000000001`;
}

/** What keeps a form from being saved. `otras`: the company's places but the one being edited. */
export function revisarSucursal(
  form: FormularioDeUbicacion,
  otras: readonly OtroLugar[],
): ProblemaDeUbicacion[] {
  const problemas: ProblemaDeUbicacion[] = [];
  // Collects and goes on, so one pass reports everything; the order of the calls is the order of
  // the list.
  const exigir = (bien: boolean, campo: ProblemaDeUbicacion['campo'], mensaje: string) => {
    if (!bien) problemas.push({ campo, mensaje });
  };
  const nombre = texto(form.nombre);
  const direccion = texto(form.direccion);
  const establecimiento = codigo(form.codEstable);
  const punto = codigo(form.codPuntoVenta);
  const establecimientoMH = codigo(form.codEstableMH);
  const puntoMH = codigo(form.codPuntoVentaMH);
  const telefono = soloDigitos(form.telefono);
  const letra = letraDelTipo(form.tipo);
  // A closed place keeps neither its codes nor the role of head office, so a new one can take over
  // both. Only an explicit false closes a place.
  const activas = otras.filter((otra) => otra.is_active !== false);

  exigir(nombre !== '', 'nombre', 'Ponele un nombre, por ejemplo «Sucursal Centro».');
  exigir(nombre.length <= 100, 'nombre', 'El nombre es muy largo.');
  exigir(
    direccion.length >= 5,
    'direccion',
    'Escribe la dirección completa: va en cada factura de este local.',
  );
  exigir(
    direccion.length <= 200,
    'direccion',
    'Hacienda acepta hasta 200 caracteres en la dirección.',
  );
  // Whichever of the three is missing, the problem is attached to `distritoCode`.
  exigir(
    [form.departmentCode, form.municipalityCode, form.distritoCode].every(texto),
    'distritoCode',
    'Elige departamento, municipio y distrito: Hacienda los valida como una sola dirección.',
  );
  exigir(letra !== null, 'tipo', 'Elige qué es este lugar.');
  // Skipped when the kind is unknown: that was reported just above, and this message would have no
  // letter to suggest.
  exigir(
    letra === null || esCodigoDelTipo(establecimiento, form.tipo),
    'codEstable',
    `El código de ${nombreDelTipo(form.tipo).toLowerCase()} empieza con «${letra}»: por ejemplo ${letra}001.`,
  );
  exigir(
    PATRON_PUNTO_VENTA.test(punto),
    'codPuntoVenta',
    'El punto de venta es la letra P y tres dígitos: P001.',
  );
  const { CASA_MATRIZ } = TIPO_ESTABLECIMIENTO;
  // One open head office at most. The place being edited must not be in `otras`, or an existing
  // head office would be refused because of itself.
  exigir(
    form.tipo !== CASA_MATRIZ || !activas.some((o) => o.tipo_establecimiento === CASA_MATRIZ),
    'tipo',
    'Tu negocio ya tiene una casa matriz registrada. Este lugar es una sucursal, bodega o patio.',
  );
  // Blank when the form has neither code; the check below then passes, since other places without
  // codes would otherwise match it.
  const segmento = establecimiento + punto;
  // The pair has to be unique, not each code: S002 with P002 may stand beside S002 with P001.
  exigir(
    !segmento ||
      !activas.some(
        (otra) =>
          codigo(otra.cod_establecimiento) === establecimiento &&
          codigo(otra.cod_punto_venta) === punto,
      ),
    'codEstable',
    `Ya tienes otro local con ${segmento}. Cada lugar necesita su propio código.`,
  );
  // Optional, and checked for shape only: its letter is not compared with the kind of place.
  exigir(
    !establecimientoMH || PATRON_ESTABLECIMIENTO.test(establecimientoMH),
    'codEstableMH',
    'El código que asigna Hacienda tiene una letra (M, S, B o P) y tres dígitos.',
  );
  exigir(
    !puntoMH || PATRON_PUNTO_VENTA.test(puntoMH),
    'codPuntoVentaMH',
    'El punto de venta que asigna Hacienda es P y tres dígitos.',
  );
  // The telephone is optional. Separators do not count: "222-3344" has seven digits and is
  // refused.
  exigir(!telefono || telefono.length >= 8, 'telefono', 'El teléfono tiene 8 dígitos.');
  return problemas;
}

/** The form as a row; the editor adds the names of the territory. */
export function filaParaGuardar(form: FormularioDeUbicacion) {
  // Blank authority codes must become null: `empresaConIdentidad` falls back to the place's own
  // codes only on null or undefined, and would take blank text as an answer.
  return {
    name: texto(form.nombre),
    address: texto(form.direccion),
    tipo_establecimiento: form.tipo,
    cod_establecimiento: codigo(form.codEstable),
    cod_punto_venta: codigo(form.codPuntoVenta),
    cod_establecimiento_mh: codigo(form.codEstableMH) || null,
    cod_punto_venta_mh: codigo(form.codPuntoVentaMH) || null,
    department_code: texto(form.departmentCode),
    municipality_code: texto(form.municipalityCode),
    distrito_code: texto(form.distritoCode),
    phone: textoONull(form.telefono),
  };
}
