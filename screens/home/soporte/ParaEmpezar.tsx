import { StyleSheet } from 'react-native';
import type { Completitud } from '@/stores/useProfileStore';
import { Aviso, Fila, Grupo, Sec } from '@/ui';
import { atajosPara, type DestinoDeAtajo } from './reglas/atajos';

interface Props {
  hayEmpresa: boolean;
  completitud: Completitud | null;
  ir: (ruta: DestinoDeAtajo) => void;
}

/** What the business still lacks before it can issue, and the ways to it. */
export function ParaEmpezar({ hayEmpresa, completitud, ir }: Props) {
  const falta = completitud?.missingSteps[0];
  return (
    <>
      {completitud?.isComplete && (
        <Aviso tono="ok" titulo="Tu cuenta está lista para facturar" style={e.estado} />
      )}
      {completitud && !completitud.isComplete && (
        <Aviso
          tono="warn"
          titulo="Configuración pendiente"
          accion={{
            texto: 'Resolver',
            onPress: () => ir(completitud.hasApiPassword ? 'Ajustes' : 'MHCredentials'),
          }}
          style={e.estado}
        >
          {falta && `Falta: ${falta}`}
        </Aviso>
      )}
      <Sec chica titulo="Para empezar" />
      <Grupo>
        {atajosPara({ hayEmpresa, completitud }).map(({ si, ruta, ...fila }) => (
          <Fila key={ruta} {...fila} onPress={() => ir(ruta)} />
        ))}
      </Grupo>
    </>
  );
}

const e = StyleSheet.create({ estado: { marginTop: 16 } });
