/*
 * Gathers the text fields of the main kit in their forms: search, required, with an error, large
 * with a prefix, selectors, password, code and multiline. Four of them are controlled by state on
 * this page, and the rest have a fixed value or none. Help lines in each tone close the page.
 * Nothing typed is checked, so errors and hints are constant text.
 */
import { useState } from 'react';
import { Ayuda, Busca, Campo, Campos, Columna, Dos, Icono } from '@/ui';
import { CampoDeCodigo } from '@/ui/codigo/CampoDeCodigo';
import { app } from '@/ui/tokens';
import { Hoja, Muestra } from '../Muestra';

export default function PaginaDeCampos() {
  const [nombre, setNombre] = useState('');
  // Begins as an unfinished address to go with the error below it. That error is a fixed prop and
  // stays while the text is corrected.
  const [correo, setCorreo] = useState('rosa@correo');
  // Kept as text, not a number, so half-typed input such as '25.' survives and the two decimals of
  // '25.00' are not lost.
  const [monto, setMonto] = useState('25.00');
  // Opens with six digits so the code field is seen full from the start.
  const [codigo, setCodigo] = useState('123456');
  // The selectors take an empty `alTocar`; one is given a value and the other is left without, to
  // compare both looks.
  return (
    <Hoja titulo="Campos">
      <Muestra de="Búsqueda">
        <Busca placeholder="Buscar cliente" />
      </Muestra>
      <Muestra de="Campos">
        <Campos>
          <Campo etiqueta="Nombre" obligatorio value={nombre} onChangeText={setNombre} />
          <Campo
            etiqueta="Correo"
            error="Revisa el correo"
            value={correo}
            onChangeText={setCorreo}
          />
          <Campo
            etiqueta="Monto"
            grande
            prefijo="$"
            inputMode="decimal"
            value={monto}
            onChangeText={setMonto}
          />
          <Dos>
            <Columna>
              <Campo etiqueta="Departamento" alTocar={() => {}} valorDeSelector="San Salvador" />
            </Columna>
            <Columna>
              <Campo etiqueta="Municipio" obligatorio alTocar={() => {}} />
            </Columna>
          </Dos>
          <Campo
            etiqueta="Contraseña"
            secureTextEntry
            value="secreta"
            fin={<Icono nombre="ojo" color={app.texto3} />}
          />
          <CampoDeCodigo value={codigo} onChangeText={setCodigo} />
          <Campo etiqueta="Observaciones" multiline placeholder="Lo que el cliente deba saber" />
        </Campos>
        <Ayuda>Así aparecerá en tus documentos.</Ayuda>
        <Ayuda tono="ok">NIT correcto</Ayuda>
        <Ayuda tono="aviso">Falta un dígito</Ayuda>
        <Ayuda tono="mal">Ese NIT no existe</Ayuda>
      </Muestra>
    </Hoja>
  );
}
