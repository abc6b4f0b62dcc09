/*
 * Draws the documents of one type as cards under a header that folds them. Only the folding is
 * state of its own. Which cards are marked follows from `elegidos`, and a touch does no more than
 * report its document through `alTocar`; the mark changes when the parent passes a new list. A
 * type without documents draws nothing, not even its header.
 */
import { useState } from 'react';
import { LayoutAnimation, Pressable, StyleSheet, Text, View } from 'react-native';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { relojSV } from '@/lib/utils/fechas/diaSV';
import { mesCorto } from '@/lib/utils/fechas/fechaEnPalabras';
import type { ReferenciaDelBorrador } from '@/stores/factura/borrador';
import { Icono } from '@/ui';
import { FAMILIA } from '@/ui/familia';
import type { NombreDeIcono } from '@/ui/iconos/trazos';
import { borderRadius, colors, spacing } from '@/ui/older/tokens';
import { app, letra, tabular } from '@/ui/tokens';
import type { DocumentoReferible } from './servidor';

interface Grupo {
  titulo: string;
  icono: NombreDeIcono;
  color: string;
}

/**
 * The type demands '03' and lets the others be missing, because the lookup in the component falls
 * back on it: a '05' has no entry and would get the title, icon and color of '03'.
 */
const GRUPOS: Partial<Record<TipoDte, Grupo>> & { '03': Grupo } = {
  '01': { titulo: 'Facturas', icono: 'documento', color: colors.blue[400] },
  '03': {
    titulo: 'Comprobantes de Crédito Fiscal',
    icono: 'documentoTexto',
    color: colors.primary[400],
  },
  '07': { titulo: 'Comprobantes de Retención', icono: 'candado', color: colors.amber[400] },
  '11': { titulo: 'Facturas de Exportación', icono: 'globo', color: colors.secondary[400] },
  '14': { titulo: 'Sujeto Excluido', icono: 'hoja', color: colors.amber[200] },
};

/**
 * Two hex digits put after a color as its opacity: 1A is 26 of 255, about 10 %, and the 40 below
 * is 64 of 255, about 25 %. This works only with colors written as # and six digits.
 */
const TENUE = '1A';
const MARCADO = '40';

/** "03 mar" */
function diaCorto(instante: string): string {
  // The clock is read with the UTC getters below, so the time zone of the phone does not enter
  // into the day shown.
  const reloj = relojSV(instante);
  // Without a clock the card shows an empty date.
  if (!reloj) return '';
  return `${String(reloj.getUTCDate()).padStart(2, '0')} ${mesCorto(reloj.getUTCMonth())}`;
}

interface Props {
  tipo: TipoDte;
  documentos: readonly DocumentoReferible[];
  elegidos: readonly ReferenciaDelBorrador[];
  /**
   * Called for marked and unmarked cards alike; telling a pick from a removal is left to the
   * parent.
   */
  alTocar: (documento: DocumentoReferible) => void;
}

/** The documents of one type, under a header that folds them away. */
export function DTESection({ tipo, documentos, elegidos, alTocar }: Props) {
  // Stands before the early return because React needs the same hooks on each render. It also
  // means that a section that runs empty keeps its folding for as long as it stays mounted.
  const [abierta, setAbierta] = useState(true);
  if (documentos.length === 0) return null;
  const { titulo, icono, color } = GRUPOS[tipo] ?? GRUPOS['03'];
  const cuenta = documentos.length === 1 ? '1 documento' : `${documentos.length} documentos`;
  return (
    <View style={e.seccion}>
      <Pressable
        accessibilityRole="button"
        aria-expanded={abierta}
        onPress={() => {
          // Has to come before the state change: it animates the next layout, which is the one
          // that the change brings about.
          LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
          setAbierta(!abierta);
        }}
        style={[e.cabeza, { backgroundColor: color + TENUE, borderColor: color + MARCADO }]}
      >
        <Icono nombre={icono} tamano={22} color={color} />
        <View style={e.columna}>
          <Text numberOfLines={1} style={[e.nombre, { color }]}>
            {titulo}
          </Text>
          <Text style={letra.chico}>{cuenta}</Text>
        </View>
        <Icono nombre={abierta ? 'abajo' : 'adelante'} tamano={18} color={color} />
      </Pressable>
      {abierta &&
        documentos.map((documento) => {
          // Matched by generation code, which a reference keeps as `numeroDocumento`. The row's
          // `id` would not do, since it is not copied into the reference.
          const elegido = elegidos.some(
            ({ numeroDocumento }) => numeroDocumento === documento.generation_code,
          );
          // The label takes the place of the texts inside, so a screen reader says the client and
          // the control number, and the checked state tells whether the card is picked.
          return (
            <Pressable
              key={documento.id}
              accessibilityRole="checkbox"
              aria-checked={elegido}
              accessibilityLabel={`${documento.client_name}, ${documento.control_number}`}
              onPress={() => alTocar(documento)}
              style={[e.carta, elegido && { borderColor: color, backgroundColor: color + TENUE }]}
            >
              <View style={[e.insignia, elegido && { backgroundColor: color }]}>
                <Text style={[e.sigla, elegido && { color: colors.text.inverse }]}>
                  {tiposDte[tipo].nombres.sigla}
                </Text>
                {elegido && (
                  <View style={[e.marca, { backgroundColor: color }]}>
                    <Icono nombre="check" tamano={13} color={app.tinta} grosor="grueso" />
                  </View>
                )}
              </View>
              <View style={e.columna}>
                <Text numberOfLines={1} style={e.nombre}>
                  {documento.client_name}
                </Text>
                <Text numberOfLines={1} style={e.numero}>
                  {documento.control_number}
                </Text>
              </View>
              <View style={e.cifras}>
                <Text style={[e.nombre, tabular]}>{formatCurrency(documento.total ?? 0)}</Text>
                <Text style={letra.chico}>{diaCorto(documento.created_at)}</Text>
              </View>
            </Pressable>
          );
        })}
    </View>
  );
}

/**
 * `minWidth: 0` lets the middle column shrink, so a long name is cut instead of pushing the
 * figures out. The check mark is placed absolutely and takes no room, so marking a card does not
 * move its contents. Being 24 wide and high at left -10 and top -16, it covers just 14 by 8 of the
 * badge's corner.
 */
const e = StyleSheet.create({
  seccion: { gap: spacing[2], marginBottom: spacing[3] },
  cabeza: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing[3],
    padding: spacing[3],
    borderRadius: borderRadius.xl,
    borderWidth: 1,
  },
  columna: { flex: 1, minWidth: 0 },
  nombre: { ...letra.cuerpo, fontFamily: FAMILIA.sansMedia },
  carta: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing[3],
    padding: spacing[3],
    borderRadius: borderRadius.xl,
    borderWidth: 1,
    borderColor: app.linea,
    backgroundColor: app.s1,
  },
  insignia: {
    minWidth: 40,
    paddingVertical: 4,
    paddingHorizontal: 6,
    borderRadius: borderRadius.md,
    alignItems: 'center',
    backgroundColor: app.s3,
  },
  sigla: { fontFamily: FAMILIA.sansFuerte, fontSize: 11, lineHeight: 14, color: app.texto2 },
  // Its last digits tell one document from the next: they have to fit.
  numero: { ...letra.chico, ...tabular, fontSize: 11, letterSpacing: -0.2 },
  cifras: { alignItems: 'flex-end' },
  marca: {
    position: 'absolute',
    top: -16,
    left: -10,
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 2,
    borderColor: app.s1,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
