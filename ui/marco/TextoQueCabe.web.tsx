import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, Text, type TextProps } from 'react-native';

/** Browsers don't fit a text by themselves: its width is measured, and the size follows. */
export function TextoQueCabe({ minimo = 0.7, style, ...props }: TextProps & { minimo?: number }) {
  const texto = useRef<Text>(null);
  const [escala, setEscala] = useState(1);
  const { fontSize = 14, letterSpacing = 0 } = StyleSheet.flatten(style) ?? {};
  const ajustar = () => {
    const nodo = texto.current as unknown as HTMLElement | null;
    if (!nodo?.clientWidth) return;
    const { style: puesto } = nodo;
    const antes = { fontSize: puesto.fontSize, letterSpacing: puesto.letterSpacing };
    // Measured at its full size: a box as wide as its text would never let a shorter one grow again.
    if (escala < 1)
      Object.assign(puesto, { fontSize: `${fontSize}px`, letterSpacing: `${letterSpacing}px` });
    const contenido = document.createRange();
    contenido.selectNodeContents(nodo);
    const cabe = nodo.getBoundingClientRect().width / contenido.getBoundingClientRect().width;
    if (escala < 1) Object.assign(puesto, antes);
    // Rounded down, so that no fraction of a pixel cuts it off after all.
    setEscala(cabe > 0.995 ? 1 : Math.max(minimo, Math.floor(cabe * 100) / 100));
  };
  useLayoutEffect(ajustar);
  return (
    <Text
      ref={texto}
      numberOfLines={1}
      onLayout={ajustar}
      {...props}
      style={[
        style,
        escala < 1 && { fontSize: fontSize * escala, letterSpacing: letterSpacing * escala },
      ]}
    />
  );
}
