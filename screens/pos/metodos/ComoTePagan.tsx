import { Fila, Grupo, Sec } from '@/ui';

const ACTIVO = { tono: 'ok', texto: 'Activo' } as const;
const INACTIVO = { tono: 'nulo', texto: 'Inactivo' } as const;

const CON_WOMPI = [
  {
    icono: 'qr',
    color: 'violeta',
    titulo: 'QR o link de pago',
    detalle: 'El cliente escanea o abre el link y paga desde su teléfono.',
  },
  {
    icono: 'tapToPhone',
    color: 'azul',
    titulo: 'Tap to Phone',
    detalle: 'Tu celular es el datáfono, vía Wompi POS.',
  },
  {
    icono: 'telefono',
    color: 'turquesa',
    titulo: 'TapLink (NFC)',
    detalle: 'El cliente acerca su teléfono al tuyo y paga.',
  },
  {
    icono: 'bitcoin',
    color: 'naranja',
    titulo: 'Bitcoin / Chivo',
    detalle: 'Cada cobro acepta Lightning — es moneda de curso legal.',
  },
] as const;

export function ComoTePagan({ conectado }: { conectado: boolean }) {
  return (
    <>
      <Sec chica titulo="Cómo te pagan" />
      <Grupo>
        <Fila
          icono="efectivo"
          color="verde"
          titulo="Efectivo"
          detalle="Siempre activo"
          estado={ACTIVO}
        />
        {CON_WOMPI.map((forma) => (
          <Fila
            key={forma.titulo}
            {...forma}
            detalleLibre
            color={conectado ? forma.color : 'gris'}
            estado={conectado ? ACTIVO : INACTIVO}
          />
        ))}
      </Grupo>
    </>
  );
}
