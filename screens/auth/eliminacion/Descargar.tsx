/*
 * Shows the legal notice about keeping documents, with one button that works in two phases. The
 * first press asks the server to prepare the export; once `descarga` holds the answer, the button
 * changes its label and later presses open the link. Finishing the export does not open anything
 * by itself.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { abrirFuera } from '@/lib/device/abrirFuera';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { Aviso, Boton, Chico } from '@/ui';
import { type Descarga, exportarMisDocumentos } from './servidor';
import { AVISO_DE_LA_LEY, descargaLista } from './textos';

interface Props {
  titulo: string;
  companyId: string;
  /** Tells what the finished download holds. */
  conCuentas?: boolean;
}

/** The owner's own copy of every document, which the law wants kept. */
export function Descargar({ titulo, companyId, conCuentas }: Props) {
  // Stays null after a failed export, so the button goes on offering to prepare one. It lives only
  // as long as this component: mounting it again means exporting again.
  const [descarga, setDescarga] = useState<Descarga | null>(null);
  const exportar = useAccion(() => exportarMisDocumentos(companyId), {
    alTerminar: setDescarga,
    alFallar: (mensaje) => showAlert('No se pudo preparar la descarga', mensaje),
  });
  return (
    <>
      <Aviso tono="warn" icono="documento" titulo={titulo} style={e.aviso}>
        {AVISO_DE_LA_LEY}
      </Aviso>
      {descarga && conCuentas && <Chico style={e.cuentas}>{descargaLista(descarga)}</Chico>}
      <Boton
        variante="suave"
        tamano="m"
        icono="descargar"
        cargando={exportar.ocupado}
        onPress={() => (descarga ? abrirFuera(descarga.url) : exportar.hacer())}
        style={e.boton}
      >
        {descarga ? 'Abrir la descarga' : 'Descargar mis documentos'}
      </Boton>
    </>
  );
}

const e = StyleSheet.create({
  aviso: { marginTop: 22 },
  cuentas: { marginTop: 10, marginHorizontal: 4 },
  boton: { marginTop: 12 },
});
