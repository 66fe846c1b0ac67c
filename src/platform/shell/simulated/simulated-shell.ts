import { Listeners } from '@platform/events/listeners';
import { capacitorPositions } from '../capacitor/capacitor-positions';
import type { DeviceDescription, PhoneShell, PushMessage, ShellNetworkStatus } from '../phone-shell';
import { SimulatedLocation } from './simulated-location';

const DEVICES: Record<DeviceDescription['platform'], DeviceDescription> = {
  ios: { platform: 'ios', model: 'iPhone15,4', manufacturer: 'Apple', name: 'iPhone', osVersion: '18.1' },
  android: { platform: 'android', model: 'SM-S921U', manufacturer: 'samsung', osVersion: '14' },
};

/** A phone for tests and development. Set its fields, call its functions, and read in `calls` what the client has asked of it. */
export class SimulatedShell implements PhoneShell {
  readonly device: DeviceDescription;
  readonly appVersion = '412';

  languageTag = 'en-US';
  /** Null if the user refuses notifications. */
  pushToken: string | null = 'simulated-push-token';
  photos: Blob[] = [];
  /** The installed apps, by the names with which links open them, such as "comgooglemaps". */
  installedApps: string[] = [];
  isIgnoringBatteryOptimizations = false;
  isInPowerSaverMode = false;
  storedPreferences: Record<string, string> = {};

  /** The buttons that the user will press in the next dialogs, by their texts. "" taps outside the list of options. */
  answers: string[] = [];
  /** Called when `answers` is empty. By default, the user presses the first button. */
  askUser = (_question: string, buttons: readonly string[]): string | undefined => buttons[0];

  /** False while another app is in front. */
  isInFront = (): boolean => true;
  /** Responds to the requests that the phone itself sends. */
  respond = (url: string, init: RequestInit): Promise<Response> => fetch(url, init);

  /** The calls that should fail: the name of each, and its error. */
  failures: Record<string, unknown> = {};
  readonly calls: { name: string; values: unknown[] }[] = [];

  readonly #networkChanges = new Listeners<[ShellNetworkStatus]>();
  readonly #pushMessages = new Listeners<[PushMessage]>();
  #network: ShellNetworkStatus = { connected: true, connectionType: 'cellular' };

  constructor(platform: DeviceDescription['platform'] = 'android') {
    this.device = DEVICES[platform];
    this.location = new SimulatedLocation(platform === 'ios', () => this.isInFront());
    this.positions = capacitorPositions(this.location);
  }

  async fetch(url: string, init: RequestInit): Promise<Response> {
    if (!this.#network.connected) throw new Error('The phone has no connection');
    return this.respond(url, init);
  }

  setConnected(connected: boolean): void {
    this.#network = { connected, connectionType: connected ? 'cellular' : 'none' };
    this.#networkChanges.emit(this.#network);
  }

  receivePush(data: PushMessage['data'], { wasTapped = false } = {}): void {
    this.#pushMessages.emit({ data, wasTapped });
  }

  /** Returns the arguments of all calls with this name. */
  callsTo(name: string): unknown[][] {
    return this.calls.filter((call) => call.name === name).map((call) => call.values);
  }

  readonly getDeviceId = this.#call('getDeviceId', () => `simulated-${this.device.platform}`);
  readonly getLanguageTag = this.#call('getLanguageTag', () => this.languageTag);
  readonly hideSplashScreen = this.#command('hideSplashScreen');
  readonly openAppSettings = this.#command('openAppSettings');
  readonly keepAwake = this.#command('keepAwake');
  readonly vibrate = this.#command('vibrate');
  readonly print = this.#command('print');
  readonly share = this.#command('share');

  readonly location: SimulatedLocation;
  readonly positions: PhoneShell['positions'];

  readonly preferences: PhoneShell['preferences'] = {
    get: async (key) => this.storedPreferences[key] ?? null,
    set: async (key, value) => this.keepPreferences({ ...this.storedPreferences, [key]: value }),
    clear: async () => this.keepPreferences({}),
  };

  readonly dialogs: PhoneShell['dialogs'] = {
    alert: this.#call('alert', ({ title, message }) => {
      this.askUser(`${title}\n\n${message}`, ['OK']);
    }),
    confirm: this.#call('confirm', ({ title, message, okButtonTitle, cancelButtonTitle }) => {
      return this.#press(`${title}\n\n${message}`, [okButtonTitle, cancelButtonTitle]) === 0;
    }),
    choose: this.#call('choose', (title, options) => this.#press(title, options)),
  };

  readonly network: PhoneShell['network'] = {
    getStatus: async () => this.#network,
    onChange: this.#networkChanges.add,
  };

  readonly launcher: PhoneShell['launcher'] = {
    canOpenUrl: async (url) => this.installedApps.some((scheme) => url.startsWith(`${scheme}:`)),
    openUrl: this.#command('openUrl'),
    navigateTo: this.#command('navigateTo'),
    onAppLink: () => () => {},
  };

  readonly files: PhoneShell['files'] = {
    write: this.#call(
      'write',
      (path, _dataUrl, directory) => `file:///${directory}/${encodeURIComponent(path)}`,
    ),
    copyToDownloads: this.#call('copyToDownloads', (path) => path.replace('/cache/', '/downloads/')),
    open: this.#command('open'),
  };

  readonly camera: PhoneShell['camera'] = {
    takePhoto: this.#call('takePhoto', () => this.photos.slice(0, 1)),
    pickPhotos: this.#call('pickPhotos', () => this.photos),
  };

  readonly push: PhoneShell['push'] = {
    register: this.#call('register', () => this.pushToken),
    unregister: this.#command('unregister'),
    onMessage: this.#pushMessages.add,
  };

  readonly crashLog: PhoneShell['crashLog'] = {
    log: this.#command('log'),
    recordException: this.#command('recordException'),
    setKey: this.#command('setKey'),
    setUserId: this.#command('setUserId'),
  };

  readonly battery: PhoneShell['battery'] = {
    isIgnoringOptimizations: async () => this.isIgnoringBatteryOptimizations,
    openOptimizationSettings: this.#command('openOptimizationSettings'),
    isInPowerSaverMode: async () => this.isInPowerSaverMode,
  };

  protected keepPreferences(preferences: Record<string, string>): void {
    this.storedPreferences = preferences;
  }

  #press(question: string, buttons: readonly string[]): number {
    const pressed = this.answers.shift() ?? this.askUser(question, buttons) ?? '';
    if (pressed && !buttons.includes(pressed)) throw new Error(`"${question}" has no button "${pressed}"`);

    return buttons.indexOf(pressed);
  }

  #command(name: string): (...values: unknown[]) => Promise<void> {
    return this.#call(name, () => {});
  }

  #call<Values extends unknown[], Result>(name: string, resultOf: (...values: Values) => Result) {
    return async (...values: Values): Promise<Result> => {
      this.calls.push({ name, values });
      if (name in this.failures) throw this.failures[name];

      return resultOf(...values);
    };
  }
}
