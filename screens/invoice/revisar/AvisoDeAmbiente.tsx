import { type Ambiente, ambienteDeLaEmpresa, SIN_VALOR_LEGAL } from '@/lib/fiscal/ambientes';
import { useProfileStore } from '@/stores/useProfileStore';
import { Aviso } from '@/ui';

const AVISOS = {
  '01': {
    tono: 'info',
    icono: 'enviar',
    titulo: 'Se envía a Hacienda',
    texto: 'Es un documento real: llega al Ministerio de Hacienda y vuelve con su sello.',
  },
  '00': {
    tono: 'warn',
    icono: 'enviar',
    titulo: 'Se envía en ambiente de pruebas',
    texto: SIN_VALOR_LEGAL,
  },
} as const satisfies Record<Ambiente, object>;

const SIN_AMBIENTE = {
  tono: 'warn',
  icono: 'candado',
  titulo: 'Se guardará como borrador',
  texto:
    'Configura tus credenciales y tu certificado para enviarla a Hacienda: sin la firma no tiene validez legal.',
} as const;

/** Where the document goes. */
export function AvisoDeAmbiente() {
  const ambiente = useProfileStore((s) => ambienteDeLaEmpresa(s.company));
  const { texto, ...aviso } = ambiente ? AVISOS[ambiente] : SIN_AMBIENTE;
  return <Aviso {...aviso}>{texto}</Aviso>;
}
