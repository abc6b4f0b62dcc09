import { useState } from 'react';
import type { NavegacionApp } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { Aviso, Ayuda, Chico, Chip, Chips, Lista, Sec, Stats } from '@/ui';
import { e } from '../estilos';
import { diferenciaDelMes, type MesDelHistorial } from '../reglas/mesesDelHistorial';
import { FilaDeCierre } from './FilaDeCierre';

interface Props {
  meses: readonly MesDelHistorial[];
  /** Of the team, by user id. */
  nombres: Record<string, string>;
  navigation: NavegacionApp;
}

export function Meses({ meses, nombres, navigation }: Props) {
  const declara = useProfileStore((s) => s.company?.fiscal_profile !== 'solo_dte');
  const { esDueno } = useRol();
  const [elegido, setElegido] = useState<string>();
  const mes = meses.find(({ key }) => key === elegido) ?? meses[0];
  if (!mes) return null;
  const verCaja = () => navigation.navigate('QuintavelaTesmo', { vista: 'caja' }, { pop: true });
  return (
    <>
      {meses.length > 1 && (
        <Chips etiqueta="Meses" style={e.bloque}>
          {meses.map(({ key, label }) => (
            <Chip key={key} activo={key === mes.key} onPress={() => setElegido(key)}>
              {label}
            </Chip>
          ))}
        </Chips>
      )}
      {mes.abierto !== null && (
        <Aviso
          icono="reloj"
          titulo="Hoy · en curso"
          accion={esDueno ? { texto: 'Abrir', onPress: verCaja } : undefined}
          style={e.bloque}
        >
          {`${formatCurrency(mes.abierto)} hasta ahora. Cuando termines, haz el cierre.`}
        </Aviso>
      )}
      <Stats
        style={e.titulo}
        datos={[
          { etiqueta: 'Vendido', valor: formatCurrency(mes.total) },
          { etiqueta: 'Contados', valor: `${mes.contados} de ${mes.rows.length}` },
          { etiqueta: 'Diferencia', valor: diferenciaDelMes(mes) },
        ]}
      />
      {mes.conFalta > 0 && (
        <Ayuda tono="mal" style={[e.junto, { marginHorizontal: 0 }]}>
          {`Faltó plata ${mes.conFalta === 1 ? 'un día' : `en ${mes.conFalta} días`}.`}
        </Ayuda>
      )}
      {mes.desconocido > 0 && (
        <Aviso
          tono="warn"
          titulo={`${formatCurrency(mes.desconocido)} cobrados sin decir cómo`}
          style={e.bloque}
        >
          Están marcados en su día. Si se cobraron en efectivo, el cajón va a mostrar ese sobrante.
        </Aviso>
      )}

      <Sec chica titulo="Cerrados" />
      {mes.rows.length === 0 && (
        <Chico>
          Este mes todavía no tiene días cerrados. El de hoy se cierra solo a medianoche, o antes si
          lo cierras tú.
        </Chico>
      )}
      <Lista>
        {mes.rows.map((cierre) => (
          <FilaDeCierre
            key={cierre.id}
            cierre={cierre}
            nombres={nombres}
            onPress={() => navigation.navigate('CierreDetalle', { cierre })}
          />
        ))}
      </Lista>
      {declara && (
        <Aviso
          tono="neutro"
          icono="calendario"
          titulo="La declaración al MH es mensual"
          accion={{
            texto: 'Abrir',
            onPress: () => navigation.navigate('DeclaracionEOE', { mes: mes.key }),
          }}
          style={e.bloque}
        >
          Los recibos de Factura Simplificada o de Control Interno se declaran juntos, una vez al
          mes.
        </Aviso>
      )}
      <Chico style={e.bloque}>
        La diferencia es lo que contaste contra lo que la app esperaba. Un día sin contar no tiene
        cuadre: no es lo mismo que cuadrar en cero.
      </Chico>
    </>
  );
}
