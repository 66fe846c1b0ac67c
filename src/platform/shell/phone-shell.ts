import type { Unsubscribe } from '../events/listeners';
import type { PositionSource } from '../geolocation/position-source';

export interface DeviceDescription {
  platform: 'ios' | 'android';
  model: string;
  manufacturer: string;
  name?: string;
  osVersion: string;
}

export interface ShellNetworkStatus {
  connected: boolean;
  connectionType: string;
}

export interface Confirmation {
  title: string;
  message: string;
  okButtonTitle: string;
  cancelButtonTitle: string;
}

export interface PhotoOptions {
  quality: number;
  correctOrientation: boolean;
  width?: number;
  height?: number;
}

export interface PushMessage {
  title?: string;
  body?: string;
  data: Record<string, unknown>;
  /** The user tapped it, as opposed to its arriving while the application is open. */
  wasTapped: boolean;
}

export type HapticPattern = 'success' | 'warning' | 'error';

/** The functions of the phone that the client can use. In a browser, `Native.shell` is null. */
export interface PhoneShell {
  readonly device: DeviceDescription;
  /** The shell's build number, as the app stores know it. */
  readonly appVersion: string;

  getDeviceId(): Promise<string>;
  getLanguageTag(): Promise<string>;

  hideSplashScreen(): Promise<void>;
  openAppSettings(): Promise<void>;
  keepAwake(isOn: boolean): Promise<void>;
  vibrate(pattern: HapticPattern): Promise<void>;
  print(jobName: string): Promise<void>;
  /** A request of the phone's own. Android holds the page's back once another app has been in front for five minutes. */
  fetch(url: string, init: RequestInit): Promise<Response>;
  /** Cancelling rejects with "Share canceled". */
  share(content: { title: string; text: string; dialogTitle: string }): Promise<void>;

  readonly preferences: {
    get(key: string): Promise<string | null>;
    set(key: string, value: string): Promise<void>;
    clear(): Promise<void>;
  };

  readonly dialogs: {
    alert(notice: { title: string; message: string }): Promise<void>;
    confirm(question: Confirmation): Promise<boolean>;
    /** An action sheet. Returns the index of the chosen option, or -1 when the user taps beside it. */
    choose(title: string, options: readonly string[]): Promise<number>;
  };

  readonly network: {
    getStatus(): Promise<ShellNetworkStatus>;
    onChange(listener: (status: ShellNetworkStatus) => void): Unsubscribe;
  };

  readonly launcher: {
    canOpenUrl(url: string): Promise<boolean>;
    openUrl(url: string): Promise<void>;
    /** Starts the phone's own maps application with directions to a point. */
    navigateTo(latitude: number, longitude: number): Promise<void>;
    /** A link to this application was opened elsewhere on the phone. */
    onAppLink(listener: (url: string) => void): Unsubscribe;
  };

  readonly files: {
    /** Makes missing folders, and returns the file's URI. */
    write(path: string, dataUrl: string, directory: 'documents' | 'cache'): Promise<string>;
    /** Android only. Returns the copy's URI. */
    copyToDownloads(path: string): Promise<string>;
    open(uri: string): Promise<void>;
  };

  /** Photos are JPEG. Backing out returns none. */
  readonly camera: {
    takePhoto(options: PhotoOptions): Promise<Blob[]>;
    pickPhotos(options: PhotoOptions): Promise<Blob[]>;
  };

  readonly push: {
    /** Asks for permission, and returns this phone's registration token, or null when refused. */
    register(): Promise<string | null>;
    unregister(): Promise<void>;
    onMessage(listener: (message: PushMessage) => void): Unsubscribe;
  };

  readonly crashLog: {
    log(message: string): Promise<void>;
    recordException(message: string): Promise<void>;
    setKey(key: string, value: string): Promise<void>;
    setUserId(id: string): Promise<void>;
  };

  /** Use it through `BackgroundGeolocation`. */
  readonly positions: PositionSource;

  readonly battery: {
    isIgnoringOptimizations(): Promise<boolean>;
    openOptimizationSettings(): Promise<void>;
  };
}
