export { initialWindowMetrics as medidasIniciales } from 'react-native-safe-area-context';
