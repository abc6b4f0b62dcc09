export { createNativeStackNavigator as crearPila } from '@react-navigation/native-stack';
