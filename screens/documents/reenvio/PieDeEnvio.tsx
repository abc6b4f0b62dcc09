import { useNavigation } from '@react-navigation/native';
import type { NavegacionApp } from '@/lib/navegacion';
import { Boton, Pie } from '@/ui';
import type { Documento } from '../detalle/servidor';
import { rechazoDe } from './rechazo';
import type { useReenvio } from './useReenvio';

interface Props {
  documento: Documento;
  reenvio: ReturnType<typeof useReenvio>;
  apagado: boolean;
}

export function PieDeEnvio({ documento, reenvio, apagado }: Props) {
  const navigation = useNavigation<NavegacionApp>();
  const { caso, enviando, handleSubmitToMH, handleCorregir } = reenvio;
  if (!caso) return null;
  const rechazo = caso === 'rechazado' && rechazoDe(documento);
  return (
    <Pie enFlujo>
      {caso === 'sinConectar' && (
        <Boton onPress={() => navigation.navigate('MHCredentials')}>Completar configuración</Boton>
      )}
      {caso === 'porEnviar' && (
        <Boton
          variante="verde"
          icono="enviar"
          cargando={enviando}
          apagado={apagado}
          onPress={handleSubmitToMH}
        >
          Enviar a Hacienda
        </Boton>
      )}
      {rechazo && (
        <>
          <Boton
            variante={rechazo.veredicto === 'reenvio' ? 'verde' : 'primario'}
            cargando={enviando}
            apagado={apagado}
            onPress={handleCorregir}
          >
            {rechazo.boton}
          </Boton>
          <Boton variante="texto" onPress={() => navigation.navigate('Soporte')}>
            Hablar con soporte
          </Boton>
        </>
      )}
    </Pie>
  );
}
