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
  /** True if the user has tapped the message. False if it has arrived while the application was open. */
  wasTapped: boolean;
}

export type HapticPattern = 'success' | 'warning' | 'error';

/** Everything that the client can do with the phone. In a browser, `Native.shell` is null. */
export interface PhoneShell {
  readonly device: DeviceDescription;
  /** The build number of the phone shell, as the app stores show it. */
  readonly appVersion: string;

  getDeviceId(): Promise<string>;
  getLanguageTag(): Promise<string>;

  hideSplashScreen(): Promise<void>;
  openAppSettings(): Promise<void>;
  keepAwake(isOn: boolean): Promise<void>;
  vibrate(pattern: HapticPattern): Promise<void>;
  print(jobName: string): Promise<void>;
  /**
   * Sends a request from the phone, not from the page. When another app was in front for five minutes, Android
   * delays the page's own requests.
   */
  fetch(url: string, init: RequestInit): Promise<Response>;
  /** If the user cancels, this fails with "Share canceled". */
  share(content: { title: string; text: string; dialogTitle: string }): Promise<void>;

  readonly preferences: {
    get(key: string): Promise<string | null>;
    set(key: string, value: string): Promise<void>;
    clear(): Promise<void>;
  };

  readonly dialogs: {
    alert(notice: { title: string; message: string }): Promise<void>;
    confirm(question: Confirmation): Promise<boolean>;
    /** Shows a list of options. Returns the place of the chosen one, or -1 if the user taps outside the list. */
    choose(title: string, options: readonly string[]): Promise<number>;
  };

  readonly network: {
    getStatus(): Promise<ShellNetworkStatus>;
    onChange(listener: (status: ShellNetworkStatus) => void): Unsubscribe;
  };

  readonly launcher: {
    canOpenUrl(url: string): Promise<boolean>;
    openUrl(url: string): Promise<void>;
    /** Shows directions to a point in the phone's maps app. */
    navigateTo(latitude: number, longitude: number): Promise<void>;
    /** Calls `listener` when the user taps a link to this application in another app. */
    onAppLink(listener: (url: string) => void): Unsubscribe;
  };

  readonly files: {
    /** Creates missing folders. Returns the file's address. */
    write(path: string, dataUrl: string, directory: 'documents' | 'cache'): Promise<string>;
    /** Only on Android. Returns the copy's address. */
    copyToDownloads(path: string): Promise<string>;
    open(uri: string): Promise<void>;
  };

  /** Returns photos as JPEG, or none if the user cancels. */
  readonly camera: {
    takePhoto(options: PhotoOptions): Promise<Blob[]>;
    pickPhotos(options: PhotoOptions): Promise<Blob[]>;
  };

  readonly push: {
    /** Asks for permission. Returns the phone's registration token, or null if the user refuses. */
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

  /** Do not use this directly: see `BackgroundGeolocation`. */
  readonly positions: PositionSource;

  readonly battery: {
    isIgnoringOptimizations(): Promise<boolean>;
    openOptimizationSettings(): Promise<void>;
    /** Null if the phone app was built without the plugin for this. */
    isInPowerSaverMode(): Promise<boolean | null>;
  };
}
