/*
 * Draws the second step of the address change: a code field for the present address and one for
 * the new. It keeps no state; a field reports only its own code, and the parent merges it with the
 * other. `autorizado` moves the step forward: it locks the first field, marks it as confirmed and
 * hands the error over to the second.
 */
import { StyleSheet, Text } from 'react-native';
import { Ayuda, Bajada, Disco, H2 } from '@/ui';
import { CampoDeCodigo } from '@/ui/codigo/CampoDeCodigo';
import { app, letra } from '@/ui/tokens';

interface Codigos {
  actual: string;
  nuevo: string;
}

interface Props {
  actual: string;
  nuevo: string;
  codigos: Codigos;
  /** The present address has proven itself. */
  autorizado: boolean;
  /**
   * One message serves both fields. It belongs to the first until `autorizado` is true and to the
   * second afterwards, which matches the order in which the codes are checked.
   */
  error: string | null;
  /**
   * Carries just the code that changed, for instance { nuevo: '12' }. Replacing the state with it
   * instead of merging would lose the other code.
   */
  alEscribir: (cambio: Partial<Codigos>) => void;
  /**
   * Either field can call it, so it may arrive while the other code is still incomplete; the
   * receiver decides whether to go on.
   */
  alTerminar: () => void;
}

export function DosCodigos({
  actual,
  nuevo,
  codigos,
  autorizado,
  error,
  alEscribir,
  alTerminar,
}: Props) {
  return (
    <>
      <Disco icono="escudoCheck" color="verde" tamano="g" style={e.disco} />
      <H2 style={e.titulo}>Confirma desde los dos correos</H2>
      <Bajada style={e.texto}>
        Te mandamos un código a cada dirección. El de tu correo de siempre es el que autoriza el
        cambio.
      </Bajada>
      <Llego a={actual} />
      <CampoDeCodigo
        etiqueta={undefined}
        accessibilityLabel={`Código que llegó a ${actual}`}
        placeholder="······"
        autoFocus
        editable={!autorizado}
        value={codigos.actual}
        error={!autorizado && error}
        onChangeText={(codigo) => alEscribir({ actual: codigo })}
        alTerminar={alTerminar}
      />
      {autorizado && <Ayuda tono="ok">Este ya quedó confirmado.</Ayuda>}
      <Llego a={nuevo} />
      <CampoDeCodigo
        etiqueta={undefined}
        accessibilityLabel={`Código que llegó a ${nuevo}`}
        placeholder="······"
        value={codigos.nuevo}
        error={autorizado && error}
        onChangeText={(codigo) => alEscribir({ nuevo: codigo })}
        alTerminar={alTerminar}
      />
      <Ayuda style={e.nota}>
        {`Hasta que confirmes los dos, sigues entrando con ${actual}. Si no pediste este cambio, no uses los códigos: el cambio no ocurre.`}
      </Ayuda>
    </>
  );
}

function Llego({ a }: { a: string }) {
  return (
    <Text style={[letra.chico, e.llego]}>
      Código que llegó a <Text style={e.direccion}>{a}</Text>
    </Text>
  );
}

const e = StyleSheet.create({
  disco: { marginTop: 22 },
  titulo: { marginTop: 14 },
  texto: { marginTop: 6 },
  llego: { marginTop: 22, marginBottom: 8, marginHorizontal: 4 },
  direccion: { color: app.texto },
  nota: { marginTop: 18 },
});
