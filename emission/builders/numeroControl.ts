interface CodigosDeHacienda {
  cod_establecimiento_mh?: string | null;
  cod_punto_venta_mh?: string | null;
}

/** Holds the place of the number until every check has passed: only then is a real one taken. */
export const CORRELATIVO_PENDIENTE = '0'.repeat(15);

/** Establishment and till, as the control number names them. Each pair has a sequence of its own. */
export const segmentoDe = ({ cod_establecimiento_mh, cod_punto_venta_mh }: CodigosDeHacienda) =>
  `${cod_establecimiento_mh || 'M001'}${cod_punto_venta_mh || 'P001'}`.slice(0, 8).toUpperCase();

/** Nothing is padded: the schema gate refuses what codes of a wrong length make. */
export const generateNumeroControl = (tipo: string, segmento: string, correlativo: string) =>
  `DTE-${tipo}-${segmento}-${correlativo}`;
