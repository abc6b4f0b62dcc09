import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import {
  nombreDelTipo,
  TIPO_ESTABLECIMIENTO,
  type TipoEstablecimiento,
} from '@/lib/fiscal/catalogos/establecimientos';
import {
  comoSaleEnLaFactura,
  filaParaGuardar,
  type ProblemaDeUbicacion,
  revisarSucursal,
  type Ubicacion,
} from '@/lib/fiscal/emisor/ubicaciones';
import { useAccion } from '@/lib/hooks/useAccion';
import { selectoresDelLugar } from '@/screens/comunes/selectores';
import { useSelectores } from '@/screens/comunes/useSelectores';
import { Ayuda, Boton, Campo, Campos, Carta, Chico, Columna, Dos, Sec, Sobre } from '@/ui';
import { HojaCompleta } from '@/ui/hojas/HojaCompleta';
import { app, letra, monoespaciada } from '@/ui/tokens';
import { cambiarLugar, crearLugar } from '../servidor';
import {
  codigoLibre,
  conCodigos,
  type FormularioDeLugar,
  formularioInicial,
  hayCasaMatriz,
  type LugarNuevo,
} from './reglas/formularioDeLugar';
import { TiposDeLugar } from './TiposDeLugar';

interface Props {
  visible: boolean;
  onClose: () => void;
  /** A place was added, changed or taken out of service: the caller reads its lists again. */
  onGuardada: () => void;
  empresa: Empresa;
  ubicaciones: readonly Ubicacion[];
  editando?: Ubicacion | null;
  inicial?: LugarNuevo;
}

/** Registers, edits or retires a place. Each opening starts anew; it is the last child of `Pantalla`. */
export const HojaDeSucursal = ({ visible, ...resto }: Props) => visible && <Abierta {...resto} />;

function Abierta({
  onClose,
  onGuardada,
  empresa,
  ubicaciones,
  editando = null,
  inicial = 'sucursal',
}: Omit<Props, 'visible'>) {
  const otras = ubicaciones.filter(({ id, is_active }) => id !== editando?.id && is_active);
  const [id] = useState(uuid);
  const [form, setForm] = useState(() => formularioInicial(empresa, otras, editando, inicial));
  const [conCodigosMH, setConCodigosMH] = useState(
    !!(editando?.cod_establecimiento_mh || editando?.cod_punto_venta_mh),
  );
  const [intentado, setIntentado] = useState(false);
  const cambiar = (cambios: Partial<FormularioDeLugar>) =>
    setForm((antes) => ({ ...antes, ...cambios }));

  const fila = filaParaGuardar(conCodigos(form));
  const problemas = revisarSucursal(conCodigos(form), otras);
  const errorDe = (...campos: ProblemaDeUbicacion['campo'][]) =>
    intentado ? problemas.find(({ campo }) => campos.includes(campo))?.mensaje : undefined;
  const queja = (mensaje?: string) => !!mensaje && <Ayuda tono="mal">{mensaje}</Ayuda>;

  const alTerminar = () => {
    onGuardada();
    onClose();
  };
  const guardar = useAccion(
    () => {
      const lugar = {
        ...fila,
        tipo_establecimiento: form.tipo as TipoEstablecimiento,
        department: form.departamento,
        municipality: form.municipio,
        distrito_name: form.distrito,
      };
      return editando ? cambiarLugar(editando.id, lugar) : crearLugar(id, empresa.id, lugar);
    },
    {
      alTerminar,
      alFallar: (mensaje, error) =>
        (error as { code?: string }).code === '23505'
          ? showAlert(
              'Ese código ya está en uso',
              'Otra ubicación activa ya usa ese código, o ya tienes una casa matriz.',
            )
          : showAlert('No se pudo guardar', mensaje),
    },
  );
  const darDeBaja = useAccion((cual: string) => cambiarLugar(cual, { is_active: false }), {
    alTerminar,
    alFallar: (mensaje) => showAlert('No se pudo dar de baja', mensaje),
  });
  const preguntarPorLaBaja = (lugar: Ubicacion) =>
    showAlert(
      `¿Dar de baja «${lugar.name}»?`,
      'Deja de aparecer para vender y sus ventas nuevas ya no se anotan ahí. Las facturas que ya emitió no cambian.',
      [
        { text: 'Cancelar', style: 'cancel' },
        { text: 'Dar de baja', style: 'destructive', onPress: () => darDeBaja.hacer(lugar.id) },
      ],
    );

  const pistas = [
    'Elige el departamento',
    form.departamento ? 'Elige el municipio' : 'Primero el departamento',
    form.municipio ? 'Elige el distrito' : 'Primero el municipio',
  ];
  const territorio = useSelectores(
    selectoresDelLugar(form, cambiar).map((selector, i) => ({
      ...selector,
      placeholder: pistas[i],
    })),
  );
  const esMatriz = form.tipo === TIPO_ESTABLECIMIENTO.CASA_MATRIZ;
  const codigoMH = (campo: 'codEstableMH' | 'codPuntoVentaMH', etiqueta: string, pista: string) => (
    <Columna>
      <Campo
        etiqueta={etiqueta}
        placeholder={pista}
        maxLength={4}
        autoCapitalize="characters"
        autoCorrect={false}
        value={form[campo]}
        error={!!errorDe(campo)}
        onChangeText={(texto) => cambiar({ [campo]: texto.toUpperCase() })}
      />
    </Columna>
  );
  const errorMH = errorDe('codEstableMH', 'codPuntoVentaMH');

  return (
    <HojaCompleta
      visible
      titulo={editando ? 'Editar ubicación' : esMatriz ? 'Tu casa matriz' : 'Nueva ubicación'}
      alCerrar={() => !guardar.ocupado && onClose()}
      encima={territorio.hoja}
      pie={
        <>
          {intentado && problemas.length > 0 && queja('Revisa lo que está marcado en rojo.')}
          <Boton
            cargando={guardar.ocupado}
            onPress={() => {
              setIntentado(true);
              if (problemas.length === 0) guardar.hacer();
            }}
          >
            Guardar
          </Boton>
        </>
      }
    >
      <Sec chica titulo="¿Qué es este lugar?" />
      <TiposDeLugar
        elegido={form.tipo}
        hayCasaMatriz={hayCasaMatriz(otras)}
        alElegir={(tipo) => cambiar({ tipo, codEstable: codigoLibre(tipo, otras) })}
      />
      {queja(errorDe('tipo'))}
      <Campos style={e.aparte}>
        <Campo
          etiqueta="Nombre"
          placeholder={esMatriz ? 'Casa matriz' : 'Sucursal Centro'}
          value={form.nombre}
          error={errorDe('nombre')}
          onChangeText={(nombre) => cambiar({ nombre })}
        />
        <Campo
          etiqueta="Dirección"
          placeholder="Calle, número, colonia…"
          multiline
          maxLength={200}
          value={form.direccion}
          error={errorDe('direccion')}
          onChangeText={(direccion) => cambiar({ direccion })}
        />
      </Campos>
      <Ayuda>Va impresa en cada factura que salga de este lugar.</Ayuda>
      <Campos style={e.aparte}>{territorio.campos}</Campos>
      {queja(errorDe('distritoCode'))}
      <Campos style={e.aparte}>
        <Campo
          etiqueta="Teléfono (opcional)"
          placeholder="2222-0000"
          keyboardType="phone-pad"
          maxLength={30}
          value={form.telefono}
          error={errorDe('telefono')}
          onChangeText={(telefono) => cambiar({ telefono })}
        />
      </Campos>
      <Carta style={[e.aparte, e.factura]}>
        <Sobre>Así sale en tus facturas</Sobre>
        <Text style={letra.cifraM}>
          {form.codEstable || '—'} · {form.codPuntoVenta || '—'}
        </Text>
        <Text style={e.numeroControl}>{comoSaleEnLaFactura(fila)}</Text>
        <Chico>{`El código lo armamos nosotros: la letra le dice a Hacienda qué es el lugar (${nombreDelTipo(form.tipo).toLowerCase()}).`}</Chico>
        {queja(errorDe('codEstable', 'codPuntoVenta'))}
      </Carta>
      {conCodigosMH || errorMH ? (
        <>
          <Ayuda>
            Si registraste este establecimiento en el portal de Hacienda y te asignó códigos,
            ponelos acá: son los que viajan en el número de control.
          </Ayuda>
          <Dos style={e.aparte}>
            {codigoMH('codEstableMH', 'Establecimiento', form.codEstable || 'S001')}
            {codigoMH('codPuntoVentaMH', 'Punto de venta', form.codPuntoVenta || 'P001')}
          </Dos>
          {queja(errorMH)}
        </>
      ) : (
        <Boton variante="texto" tamano="p" onPress={() => setConCodigosMH(true)} style={e.aparte}>
          ¿Hacienda ya le asignó códigos a este local?
        </Boton>
      )}
      {editando && (
        <Boton
          variante="peligro"
          tamano="m"
          icono="apagar"
          cargando={darDeBaja.ocupado}
          onPress={() => preguntarPorLaBaja(editando)}
          style={e.aparte}
        >
          Dar de baja esta ubicación
        </Boton>
      )}
    </HojaCompleta>
  );
}

const e = StyleSheet.create({
  aparte: { marginTop: 14 },
  factura: { gap: 6 },
  numeroControl: { ...letra.chico, ...monoespaciada, color: app.menta },
});
