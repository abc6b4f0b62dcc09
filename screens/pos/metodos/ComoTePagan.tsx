import { isRailAvailable } from '@/lib/device/tapLink';
import { Fila, Grupo, Sec } from '@/ui';

const ACTIVO = { tono: 'ok', texto: 'Activo' } as const;
const INACTIVO = { tono: 'nulo', texto: 'Inactivo' } as const;
/** The app takes no part in it, and cannot tell whether the business's account has it. */
const SEGUN_WOMPI = { tono: 'nulo', texto: 'Según Wompi' } as const;

const estadoDe = (rail: string | null) =>
  !rail ? SEGUN_WOMPI : isRailAvailable(rail) ? ACTIVO : INACTIVO;

const CON_WOMPI = [
  {
    rail: 'qr_link',
    icono: 'qr',
    color: 'violeta',
    titulo: 'QR o link de pago',
    detalle: 'El cliente escanea o abre el link y paga desde su teléfono.',
  },
  {
    rail: null,
    icono: 'tapToPhone',
    color: 'azul',
    titulo: 'Tap to Phone',
    detalle: 'Tu celular es el datáfono, vía Wompi POS.',
  },
  {
    rail: 'taplink',
    icono: 'telefono',
    color: 'turquesa',
    titulo: 'TapLink (NFC)',
    detalle: 'El cliente acerca su teléfono al tuyo y paga.',
  },
  {
    rail: null,
    icono: 'bitcoin',
    color: 'naranja',
    titulo: 'Bitcoin / Chivo',
    detalle: 'Por Lightning, si tu cuenta de Wompi lo acepta.',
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
        {CON_WOMPI.map(({ rail, ...forma }) => (
          <Fila
            key={forma.titulo}
            {...forma}
            detalleLibre
            color={conectado ? forma.color : 'gris'}
            estado={conectado ? estadoDe(rail) : INACTIVO}
          />
        ))}
      </Grupo>
    </>
  );
}
