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
    // At its full size: a box as wide as its text would never let a shorter one grow again.
    const puesto = { fontSize: nodo.style.fontSize, letterSpacing: nodo.style.letterSpacing };
    Object.assign(nodo.style, { fontSize: `${fontSize}px`, letterSpacing: `${letterSpacing}px` });
    const contenido = document.createRange();
    contenido.selectNodeContents(nodo);
    const ancho = Math.max(contenido.getBoundingClientRect().width, nodo.scrollWidth);
    const cabe = nodo.clientWidth / ancho;
    Object.assign(nodo.style, puesto);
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
