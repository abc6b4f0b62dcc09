import { useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { buscarTexto } from '@/lib/utils/texto/buscarTexto';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Aviso,
  Bajada,
  Boton,
  Busca,
  Cargando,
  Chico,
  Fila,
  Grupo,
  HojaEnPantalla,
  Icono,
  NoCargo,
} from '@/ui';
import { app } from '@/ui/tokens';
import type { Contribuyente } from '../../venta/borradorDeLaVenta';
import { type Candidato, candidatosDe, faltanEnCorto } from './contribuyente';

/** More clients than this are searched for: a sheet draws all of its rows. */
const A_LA_VISTA = 30;

const detalleDe = ({ cliente: { nrc, address }, faltas }: Candidato): string =>
  faltas.length > 0
    ? `Le falta ${faltanEnCorto(faltas)}`
    : [`NRC ${nrc}`, address].filter(Boolean).join(' · ');

interface Props {
  /** The client whose row is marked. */
  marcado: string | null;
  alMarcar: (id: string) => void;
  alElegir: (contribuyente: Contribuyente) => void;
  alIrAClientes: () => void;
  alCerrar: () => void;
}

/** Chooses whom a Crédito fiscal is for. */
export function HojaDeContribuyente({
  marcado,
  alMarcar,
  alElegir,
  alIrAClientes,
  alCerrar,
}: Props) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const nit = useProfileStore((s) => s.company?.nit ?? null);
  const { clients, loading, error, fetchClients } = useClientStore();
  const [busqueda, setBusqueda] = useState('');
  useEffect(() => {
    if (empresaId) void fetchClients(empresaId);
  }, [empresaId, fetchClients]);

  const candidatos = useMemo(() => candidatosDe(clients, nit), [clients, nit]);
  const hallados = buscarTexto(candidatos, busqueda, ({ cliente }) =>
    [cliente.name, cliente.commercial_name, cliente.nrc, cliente.nit].join('\n'),
  );
  const elegido = candidatos.find(({ cliente }) => cliente.id === marcado);
  const falta = elegido?.faltas[0];

  const sinClientes = () => {
    if (loading) return <Cargando />;
    if (!error)
      return <Bajada style={e.centro}>Todavía no tienes contribuyentes guardados.</Bajada>;
    return (
      <NoCargo
        titulo="No pudimos cargar tus clientes"
        alReintentar={() => empresaId && fetchClients(empresaId)}
      >
        {error}
      </NoCargo>
    );
  };

  return (
    <HojaEnPantalla
      visible
      alta
      alCerrar={alCerrar}
      titulo="¿A qué contribuyente?"
      detalle="El crédito fiscal lleva su NIT, NRC y dirección."
      pie={
        <>
          {falta && (
            <Aviso tono="warn" titulo={`Le falta ${faltanEnCorto(elegido.faltas)}`} style={e.falta}>
              {`${falta.message} Complétalo en su ficha y el Crédito fiscal sale con la venta.`}
            </Aviso>
          )}
          <Boton
            variante="verde"
            apagado={!elegido || !!falta}
            onPress={() => elegido && alElegir(elegido.receptor)}
          >
            Continuar al cobro
          </Boton>
          <Boton variante="texto" onPress={alIrAClientes}>
            {falta ? 'Completar sus datos' : 'Nuevo contribuyente'}
          </Boton>
        </>
      }
    >
      <View style={e.cuerpo}>
        <Bajada>
          Elige uno de tus clientes, o crea uno nuevo. Se cobra cuando tiene todo lo que Hacienda
          pide.
        </Bajada>
        {candidatos.length > A_LA_VISTA && (
          <Busca
            value={busqueda}
            onChangeText={setBusqueda}
            placeholder="Buscar por nombre, NIT o NRC"
            style={e.busca}
          />
        )}
        {candidatos.length === 0 && sinClientes()}
        <Grupo>
          {hallados.slice(0, A_LA_VISTA).map((candidato) => (
            <Fila
              key={candidato.cliente.id}
              avatar={candidato.cliente.name}
              titulo={candidato.cliente.name}
              detalle={detalleDe(candidato)}
              flecha={false}
              derecha={
                candidato === elegido && <Icono nombre="check" color={app.menta} grosor="grueso" />
              }
              onPress={() => alMarcar(candidato.cliente.id)}
            />
          ))}
        </Grupo>
        {hallados.length > A_LA_VISTA && (
          <Chico style={e.centro}>
            {`Hay ${hallados.length - A_LA_VISTA} más: búscalos por su nombre.`}
          </Chico>
        )}
        {candidatos.length > 0 && hallados.length === 0 && (
          <Chico style={e.centro}>Ningún cliente con ese nombre.</Chico>
        )}
      </View>
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  cuerpo: { gap: 14, marginTop: 8 },
  busca: { backgroundColor: app.s1 },
  centro: { textAlign: 'center', paddingVertical: 12 },
  falta: { marginBottom: 8 },
});
