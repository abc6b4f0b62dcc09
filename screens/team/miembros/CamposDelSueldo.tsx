/*
 * Renders the pay part of the member form: start date, pay type, amount, legal deductions and the
 * pension and health numbers. The pay type decides which form field the amount is written to. On
 * each render the typed salary is read again and given to the minimum-wage hint and the payroll
 * preview, so both follow the typing. The form itself lives in the parent and changes only through
 * `cambiar`.
 */
import { StyleSheet, Text } from 'react-native';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatoDeFecha } from '@/lib/utils/fechas/fechaEscrita';
import { formatDUI } from '@/lib/utils/texto/mascaras';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { Ayuda, Campo, Campos, Carta, Chico, Renglon, Sec, Segmento, Sobre } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { app, letra } from '@/ui/tokens';
import { type Formulario, montoEscrito, PARA_QUE_LA_FECHA } from './reglas/miembroEditable';
import { ayudaDelMinimo, vistaPrevia } from './reglas/sueldo';

/**
 * Shared with `CamposDeLaPersona`, so both halves edit one and the same form.
 */
export interface PropsDeCampos {
  /**
   * Amounts and dates are held as the text in the field and read as numbers only where needed.
   */
  f: Formulario;
  /**
   * Receives just the fields that change; a single call may carry several, as the DUI does.
   */
  cambiar: (cambios: Partial<Formulario>) => void;
}

const TIPOS_DE_PAGO = [
  { valor: 'monthly', etiqueta: 'Mensual' },
  { valor: 'biweekly', etiqueta: 'Quincenal' },
  { valor: 'hourly', etiqueta: 'Por hora' },
] as const;

/**
 * Monthly and biweekly pay share `monthly_salary`, so switching between them keeps the figure but
 * changes its meaning: 500 a month becomes 500 a fortnight. The hourly rate has its own field, so
 * neither amount overwrites the other.
 */
const MONTOS = {
  monthly: { campo: 'monthly_salary', etiqueta: 'Sueldo mensual', ejemplo: '1,500.00' },
  biweekly: { campo: 'monthly_salary', etiqueta: 'Sueldo por quincena', ejemplo: '1,500.00' },
  hourly: { campo: 'hourly_rate', etiqueta: 'Tarifa por hora', ejemplo: '2.50' },
} as const;

/**
 * Text for display only. Nothing here calculates with these rates, so a change in them has to be
 * written in by hand.
 */
const DEDUCCIONES = [
  ['AFP · Pensión', '7.25% · 8.75% patrono'],
  ['ISSS · Salud', '3% · 7.5% patrono'],
  ['Renta (ISR)', 'Exento hasta $550/mes'],
  ['INCAF (10+ empleados)', '1% patrono'],
];

export function CamposDelSueldo({ f, cambiar }: PropsDeCampos) {
  const { campo, etiqueta, ejemplo } = MONTOS[f.pay_type];
  const contrato = { pay_type: f.pay_type, monthly_salary: leerMonto(f.monthly_salary) };
  // Worked out for every pay type but shown only when pay is not hourly.
  const minimo = ayudaDelMinimo(contrato);
  // Tests the text and not the amount: an empty field gives no preview card.
  const vista = f.monthly_salary ? vistaPrevia(contrato) : null;
  // `key={campo}` mounts a fresh amount input when the target field changes, but not between
  // monthly and biweekly. On blur the amount is rewritten by `montoEscrito`; if that gives an
  // empty result, `||` keeps what was typed. The ISSS number is cut to 9 after the other
  // characters are removed, so "123-456-789" keeps all its digits.
  return (
    <>
      <Sec titulo="Sueldo y planilla" chica />
      <Campos>
        <Campo
          etiqueta="Departamento o área"
          placeholder="Ventas, Caja, Cocina…"
          value={f.department}
          onChangeText={(department) => cambiar({ department })}
        />
        <Campo
          etiqueta="Fecha de ingreso *"
          placeholder="DD/MM/AAAA"
          keyboardType="number-pad"
          maxLength={10}
          value={f.hire_date}
          onChangeText={(texto) => cambiar({ hire_date: formatoDeFecha(texto) })}
        />
      </Campos>
      <Ayuda>{PARA_QUE_LA_FECHA}</Ayuda>
      <Campos style={e.bloque}>
        <Segmento
          etiqueta="Tipo de pago"
          opciones={TIPOS_DE_PAGO}
          valor={f.pay_type}
          alCambiar={(pay_type) => cambiar({ pay_type })}
        />
        <CampoMonto
          key={campo}
          etiqueta={etiqueta}
          placeholder={ejemplo}
          maxLength={12}
          sinMiles={campo === 'hourly_rate'}
          value={f[campo]}
          onChangeText={(texto) => cambiar({ [campo]: texto })}
          onBlur={() => cambiar({ [campo]: montoEscrito(leerMonto(f[campo])) || f[campo] })}
        />
      </Campos>
      {f.pay_type !== 'hourly' && <Ayuda tono={minimo.bajo ? 'aviso' : null}>{minimo.texto}</Ayuda>}

      <Sec titulo="Deducciones de ley" chica />
      {DEDUCCIONES.map(([concepto, monto]) => (
        <Renglon key={concepto} concepto={concepto} monto={monto} />
      ))}
      {vista && (
        <Carta style={[e.bloque, e.vista]}>
          <Sobre>Vista previa de la planilla</Sobre>
          <Text style={letra.cuerpo}>{vista.bruto}</Text>
          <Chico>{vista.descuentos}</Chico>
          <Text style={[letra.monto, e.neto]}>{vista.neto}</Text>
          <Chico>{vista.patrono}</Chico>
        </Carta>
      )}
      <Campos style={e.bloque}>
        <Campo
          etiqueta="NUP / AFP (= su DUI desde 2023)"
          placeholder="Se llena solo con el DUI"
          keyboardType="numeric"
          maxLength={10}
          value={f.afp_id}
          onChangeText={(texto) => cambiar({ afp_id: formatDUI(texto) })}
        />
        <Campo
          etiqueta="N.º de afiliación ISSS (9 dígitos)"
          placeholder="123456789"
          keyboardType="numeric"
          value={f.isss_id}
          onChangeText={(texto) => cambiar({ isss_id: soloDigitos(texto).slice(0, 9) })}
        />
      </Campos>
      <Ayuda>Desde enero de 2023, el NUP es el mismo DUI (LISP).</Ayuda>
    </>
  );
}

const e = StyleSheet.create({
  bloque: { marginTop: 16 },
  vista: { gap: 6 },
  neto: { color: app.menta },
});
