/*
 * Asks for a name and a number of people and opens an account on the table. The name is checked
 * against the open accounts before anything is sent; refusals from that check and from the server
 * share the one `problema` shown in the form. On success `alAbrir` leaves closing and reloading to
 * the parent.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { uuid } from '@/lib/device/azar';
import { useAccion } from '@/lib/hooks/useAccion';
import { Bajada, Campo } from '@/ui';
import { CampoDeGente, Formulario } from '../piezas';
import type { Cuenta } from '../reglas/filas';
import { cuantaGente, problemaDelNombre } from '../reglas/formularios';
import { crearCuenta } from '../servidor';

interface Props {
  empresaId: string;
  tableId: string;
  abiertas: readonly Cuenta[];
  /** Why one is asked for, when it was not the waiter's idea. */
  porque: string | null;
  alCerrar: () => void;
  alAbrir: () => void;
}

export function NuevaCuenta({ empresaId, tableId, abiertas, porque, alCerrar, alAbrir }: Props) {
  // `uuid` is passed uncalled, so it runs once per mount. Each retry from the same sheet then
  // carries the same id, and an account stored just before the reply was lost is not sent again
  // under another.
  const [id] = useState(uuid);
  const [escrito, setEscrito] = useState('');
  const [gente, setGente] = useState('1');
  const [problema, setProblema] = useState<string | null>(null);
  const crear = useAccion(crearCuenta, {
    alTerminar: alAbrir,
    alFallar: setProblema,
    siFalla: 'No se pudo abrir la cuenta.',
  });

  const abrir = () => {
    const nombre = escrito.trim();
    const porQueNo = problemaDelNombre(nombre, abiertas);
    // Set even when null, which clears the message of an earlier attempt before the new one
    // starts.
    setProblema(porQueNo);
    if (porQueNo) return;
    const personas = cuantaGente(gente, 1);
    crear.hacer({ id, company_id: empresaId, table_id: tableId, nombre, personas });
  };
  return (
    <Formulario
      titulo="Nueva cuenta"
      problema={problema}
      accion="Abrir"
      mientras="Abriendo…"
      ocupado={crear.ocupado}
      alAceptar={abrir}
      alCerrar={alCerrar}
    >
      {!!porque && <Bajada style={e.ayuda}>{porque}</Bajada>}
      <Bajada style={e.ayuda}>Como la pide quien paga: «Mamá», «Los de la tía», «Barra».</Bajada>
      <Campo
        accessibilityLabel="Nombre de la cuenta"
        placeholder="Escribe un nombre…"
        value={escrito}
        onChangeText={(texto) => {
          setEscrito(texto);
          setProblema(null);
        }}
        onSubmitEditing={abrir}
        maxLength={40}
        autoFocus
      />
      <CampoDeGente rotulo="Cuánta gente cubre" valor={gente} alCambiar={setGente} />
    </Formulario>
  );
}

const e = StyleSheet.create({ ayuda: { textAlign: 'center' } });
