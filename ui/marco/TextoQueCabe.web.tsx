import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, Text, type TextProps } from 'react-native';

/** Browsers don't fit a text by themselves: its width is measured, and the size follows. */
export function TextoQueCabe({ minimo = 0.7, style, ...props }: TextProps & { minimo?: number }) {
  const texto = useRef<Text>(null);
  const [escala, setEscala] = useState(1);
  const ajustar = () => {
    const nodo = texto.current as unknown as HTMLElement | null;
    if (!nodo?.clientWidth) return;
    const contenido = document.createRange();
    contenido.selectNodeContents(nodo);
    const ancho = Math.max(
      contenido.getBoundingClientRect().width,
      nodo.scrollWidth > nodo.clientWidth ? nodo.scrollWidth : 0,
    );
    const nueva = Math.max(minimo, Math.min(1, (nodo.clientWidth / ancho) * escala));
    if (Math.abs(nueva - escala) > 0.01) setEscala(nueva);
  };
  useLayoutEffect(ajustar);
  const { fontSize = 14, letterSpacing = 0 } = StyleSheet.flatten(style) ?? {};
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
