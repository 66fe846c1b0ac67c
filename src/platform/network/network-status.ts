import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { Listeners, type Unsubscribe } from '../events/listeners';
import { Native } from '../shell/native';
import type { PhoneShell, ShellNetworkStatus } from '../shell/phone-shell';
import { Internet, type NetworkState } from './internet';

/** Whether the network can be reached. The application assumes so until it hears otherwise. */
export class NetworkStatus extends Service {
  @tracked accessor state: NetworkState | null = null;
  readonly #changes = new Listeners<[state: NetworkState, connectionType: string]>();

  constructor(app: App) {
    super(app);

    const { shell } = this.use(Native);
    if (shell) this.#followShell(shell);
    else this.onDestroy(this.use(Internet).changes.add((state) => this.#report(state, 'unknown')));
  }

  /** Also true while the connection is being restored, and in a network without internet. */
  get isOffline(): boolean {
    return this.state !== null && this.state !== 'ONLINE';
  }

  onNetworkChange(listener: (state: NetworkState, connectionType: string) => void): Unsubscribe {
    return this.#changes.add(listener);
  }

  /** Runs `work` once: at once if the network can be reached, otherwise when it returns. The returned function cancels this. */
  runOnNetworkReconnect(work: () => void): Unsubscribe {
    if (!this.isOffline) {
      work();
      return () => {};
    }

    const unsubscribe = this.onNetworkChange((state) => {
      if (state !== 'ONLINE') return;
      unsubscribe();
      work();
    });
    this.reconnect();
    return unsubscribe;
  }

  /** Tries to connect again. A phone does so by itself. */
  reconnect(): void {
    if (!this.use(Native).isNativeApp) this.use(Internet).reconnect();
  }

  #followShell({ network }: PhoneShell): void {
    const report = ({ connected, connectionType }: ShellNetworkStatus) =>
      this.#report(connected ? 'ONLINE' : 'LIMITED', connectionType);

    this.onDestroy(network.onChange(report));

    // Ask once at the start. A phone that starts without a connection reports no change.
    network.getStatus().then(
      (status) => this.state === null && !status.connected && report(status),
      () => {},
    );
  }

  #report(state: NetworkState, connectionType: string): void {
    this.state = state;
    this.#changes.emit(state, connectionType);
  }
}
