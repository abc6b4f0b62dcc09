export interface BotonDeAlerta {
  text?: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

export interface Alerta {
  title: string;
  message: string;
  buttons: BotonDeAlerta[];
}

/** Hears of each alert; null takes away all that stand. */
type Escucha = (alerta: Alerta | null) => void;

/** Carries alerts to who draws them. One raised before anybody listens waits for the first listener. */
export class AlertService {
  private escuchas = new Set<Escucha>();
  private enEspera: Alerta[] = [];

  subscribe(escucha: Escucha): () => void {
    this.escuchas.add(escucha);
    for (const alerta of this.enEspera.splice(0)) escucha(alerta);
    return () => {
      this.escuchas.delete(escucha);
    };
  }

  emit(alerta: Alerta): void {
    if (this.escuchas.size === 0) this.enEspera.push(alerta);
    for (const escucha of this.escuchas) escucha(alerta);
  }

  /** They spoke to somebody who is gone. */
  retirar(): void {
    this.enEspera = [];
    for (const escucha of this.escuchas) escucha(null);
  }
}

export const alertService = new AlertService();
