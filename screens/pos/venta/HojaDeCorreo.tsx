import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DOMINIOS_DE_CORREO } from '@/lib/config';
import {
  Bajada,
  Boton,
  Campo,
  Chico,
  Chip,
  Chips,
  DosBotones,
  Em,
  Fila,
  Grupo,
  HojaEnPantalla,
  Mitad,
  Redondo,
  Sobre,
  Titular,
  useAltoDelTeclado,
  useAltoLibre,
} from '@/ui';
import { app } from '@/ui/tokens';
import { correoDeEntregaDeWompi } from '@/validation/correoDeEntregaDeWompi';
import { type DeLaAgenda, sugerenciaDeCorreo } from './sugerenciaDeCorreo';

interface Props {
  visible: boolean;
  valor: string;
  onCambiar: (correo: string) => void;
  /** With the address trimmed and in lower case. */
  onContinuar: (correo: string) => void;
  onSaltar: () => void;
  alCerrar: () => void;
  clientes: readonly DeLaAgenda[];
  titulo?: string;
  subtitulo?: string;
  ctaTexto?: string;
  ayuda?: string;
}

/** Asks where the document of a sale is mailed. */
export const HojaDeCorreo = ({ visible, ...resto }: Props) => visible && <Abierta {...resto} />;

function Abierta({
  valor,
  onCambiar,
  onContinuar,
  onSaltar,
  alCerrar,
  clientes,
  titulo = '¿A quién le facturo?',
  subtitulo = 'Si me das su correo, la factura le llega sola apenas Hacienda la acepte.',
  ctaTexto = 'Continuar al cobro',
  ayuda = 'Sin correo no pasa nada: si paga con tarjeta, Wompi nos da el de quien paga y la factura le llega sola.',
}: Omit<Props, 'visible'>) {
  const libre = useAltoLibre();
  const compacta = useAltoDelTeclado() > 0 || libre < 520;
  const [rechazado, setRechazado] = useState<string | null>(null);
  const vacio = valor.trim() === '';
  const sugerencia = sugerenciaDeCorreo(clientes, valor);
  const corte = titulo.lastIndexOf(' ') + 1;

  const continuar = () => {
    const correo = correoDeEntregaDeWompi(valor);
    if (correo) onContinuar(correo);
    else if (!vacio) setRechazado(valor);
  };

  const pie = compacta ? (
    <DosBotones>
      <Mitad>
        <Boton variante="suave" tamano="m" onPress={onSaltar}>
          Consumidor final
        </Boton>
      </Mitad>
      <Mitad>
        <Boton variante="verde" tamano="m" apagado={vacio} onPress={continuar}>
          Continuar
        </Boton>
      </Mitad>
    </DosBotones>
  ) : (
    <>
      <Boton variante="verde" apagado={vacio} onPress={continuar}>
        {ctaTexto}
      </Boton>
      <Boton variante="texto" onPress={onSaltar}>
        Consumidor final — seguir sin correo
      </Boton>
      {!!ayuda && <Chico style={e.ayuda}>{ayuda}</Chico>}
    </>
  );

  return (
    <HojaEnPantalla visible alCerrar={alCerrar} pie={pie}>
      <View style={e.cuerpo}>
        {libre >= 330 && (
          <Titular style={compacta ? e.tituloCompacto : e.titulo}>
            {titulo.slice(0, corte)}
            <Em>{titulo.slice(corte)}</Em>
          </Titular>
        )}
        {!compacta && <Bajada>{subtitulo}</Bajada>}
        <Campo
          grande
          etiqueta="Correo del cliente"
          placeholder="cliente@ejemplo.com"
          value={valor}
          onChangeText={onCambiar}
          onSubmitEditing={continuar}
          error={rechazado === valor && 'Revisa el correo'}
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          returnKeyType="done"
          fin={
            valor !== '' && (
              <Redondo
                icono="cerrar"
                etiqueta="Borrar el correo"
                tamano={28}
                fondo={app.s4}
                onPress={() => onCambiar('')}
              />
            )
          }
        />
        <Chips etiqueta="Dominios de correo" aSangre={false} libre={!compacta}>
          {DOMINIOS_DE_CORREO.map((dominio) => (
            <Chip
              key={dominio}
              apagado={vacio || valor.includes('@')}
              onPress={() => onCambiar(valor.trim() + dominio)}
            >
              {dominio}
            </Chip>
          ))}
        </Chips>
        {sugerencia && (
          <>
            <Sobre>De tu agenda</Sobre>
            <Grupo>
              <Fila
                avatar={sugerencia.nombre || sugerencia.correo}
                titulo={sugerencia.nombre || sugerencia.correo}
                detalle={sugerencia.correo}
                valor="Usar"
                accessibilityLabel={`Usar el correo de ${sugerencia.nombre || 'tu agenda'}: ${sugerencia.correo}`}
                onPress={() => onCambiar(sugerencia.correo)}
              />
            </Grupo>
          </>
        )}
      </View>
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  cuerpo: { gap: 12, paddingBottom: 8 },
  titulo: { fontSize: 36, lineHeight: 40 },
  tituloCompacto: { fontSize: 28, lineHeight: 32 },
  ayuda: { textAlign: 'center' },
});
