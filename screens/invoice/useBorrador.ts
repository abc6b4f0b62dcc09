import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import type { NavegacionApp } from '@/lib/navegacion';
import type { Borrador } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';

/** The draft that a step works on. Without one the person begins at the first step. */
export function useBorrador(navigation: NavegacionApp): Borrador | null {
  const borrador = useInvoiceStore((s) => s.draft);
  const hay = borrador !== null;
  useFocusEffect(
    useCallback(() => {
      if (!hay) navigation.replace('InvoiceType');
    }, [hay, navigation]),
  );
  return borrador;
}
