import { StyleSheet, View } from 'react-native';
import { Aviso, Ayuda, Chico, Fila, Grupo, LineaDeAviso, Sec } from '@/ui';
import type { Documento } from '../detalle/servidor';
import { plazoDelReenvio, rechazoDe } from './rechazo';

const OTRO_VALOR =
  'El formato es correcto, pero Hacienda no acepta este valor: hay que cambiarlo por otro.';

/** What the authority objected to, field by field. */
export function PanelDelRechazo({ documento }: { documento: Documento }) {
  const { titulo, resumen, literal, mapped, veredicto } = rechazoDe(documento);
  const campos = mapped.filter(({ step }) => step !== 'documento');
  const plazo = plazoDelReenvio(documento.mh_responded_at, Date.now());
  return (
    <>
      <Aviso tono="error" titulo={titulo} style={e.aviso}>
        <View style={e.textos}>
          <LineaDeAviso>{resumen}</LineaDeAviso>
          {!!literal && <Chico>{`Hacienda respondió: «${literal}»`}</Chico>}
        </View>
      </Aviso>
      {campos.length > 0 && (
        <>
          <Sec chica titulo="Qué corregir" />
          <Grupo>
            {campos.map(({ field, hint, valorNoPermitido }, i) => (
              <Fila
                key={i}
                icono={valorNoPermitido ? 'alerta' : 'lapiz'}
                color="amarillo"
                titulo={field}
                tituloLibre
                detalle={hint ?? (valorNoPermitido ? OTRO_VALOR : null)}
                detalleLibre
              />
            ))}
          </Grupo>
        </>
      )}
      {plazo && <Ayuda tono={plazo.corre ? 'aviso' : null}>{plazo.texto}</Ayuda>}
      {veredicto !== 'reenvio' && (
        <Ayuda>
          Al corregirla se conserva el mismo código de generación (§10 de la Normativa).
        </Ayuda>
      )}
    </>
  );
}

const e = StyleSheet.create({ aviso: { marginTop: 20 }, textos: { gap: 6 } });
