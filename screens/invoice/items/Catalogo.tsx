/*
 * Picks what to offer above the form: the product carousel as soon as the store holds a product,
 * otherwise the template chips. Both ways end in a callback from useFormulario that fills the
 * form, and neither adds a line by itself.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { useEstable } from '@/lib/hooks/useEstable';
import { useProductStore } from '@/stores/useProductStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Chip, Chips, Sec, toque } from '@/ui';
import { CarruselDeProductos } from './CarruselDeProductos';
import { PLANTILLAS } from './formulario';
import type { FormularioAbierto } from './useFormulario';

interface Props extends Pick<FormularioAbierto, 'elegirProducto' | 'elegirPlantilla'> {
  tipo: TipoDte;
}

/** What fills the form with one touch: the business's products, or a few examples before it has any. */
export function Catalogo({ tipo, elegirProducto, elegirPlantilla }: Props) {
  const navigation = useNavigation();
  const companyId = useProfileStore((s) => s.company?.id);
  const productos = useProductStore((s) => s.products);
  // Asks for the products once a company is known, and again if its id changes. Until some are in
  // the store the templates stand in their place.
  useEffect(() => {
    if (companyId) void useProductStore.getState().fetchProducts(companyId);
  }, [companyId]);

  // The carousel is memoised and needs a callback that keeps its identity, which elegirProducto is
  // not relied on to do.
  const alElegir = useEstable(elegirProducto);

  if (productos.length > 0)
    return (
      <>
        <Sec
          chica
          titulo="Tus productos"
          ver={{ texto: 'Gestionar', onPress: () => navigation.navigate('Catalogo') }}
          style={{ marginTop: 0 }}
        />
        <CarruselDeProductos productos={productos} tipo={tipo} alElegir={alElegir} />
      </>
    );
  return (
    <>
      <Sec chica titulo="Plantillas rápidas" style={{ marginTop: 0 }} />
      <Chips libre etiqueta="Plantillas rápidas">
        {PLANTILLAS.map((plantilla) => (
          <Chip
            key={plantilla.nombre}
            onPress={() => {
              toque();
              elegirPlantilla(plantilla);
            }}
          >
            {plantilla.nombre}
          </Chip>
        ))}
      </Chips>
    </>
  );
}
