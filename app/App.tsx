/*
 * Wraps all the app's content in the error boundary.
 */
import { Contenido } from './Contenido';
import { ErrorBoundary } from './ErrorBoundary';

export function App() {
  return (
    <ErrorBoundary>
      <Contenido />
    </ErrorBoundary>
  );
}
