import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { ErrorReports } from '../error-reports/error-reports';
import type { Unsubscribe } from '../events/listeners';
import { parseJsonObject, type JsonObject } from '../storage/json';
import { Native } from './native';
import type { PushMessage } from './phone-shell';

const TRACKING_KEYS = ['locationTrackingAction', 'continuousLocationTrackingAction'];

/** A tap can start the application, so what arrives before its handler exists waits for it. */
class Inbox<Item> {
  #waiting: Item[] = [];
  #handler?: (item: Item) => void;

  deliver(item: Item): void {
    if (this.#handler) this.#handler(item);
    else this.#waiting.push(item);
  }

  readonly handleWith = (handler: (item: Item) => void): Unsubscribe => {
    this.#handler = handler;
    for (const item of this.#waiting.splice(0)) handler(item);

    return () => {
      if (this.#handler === handler) this.#handler = undefined;
    };
  };
}

/** Registers the phone for push messages and sorts those that arrive. Does nothing in a browser. */
export class PushNotifications extends Service {
  /** The registration token, which belongs on the user's device record. */
  @tracked accessor token: string | null = null;

  readonly #links = new Inbox<string>();
  readonly #trackingRequests = new Inbox<JsonObject>();

  /** The address that a tapped notification carries. It comes from outside: check it before opening it. */
  readonly onLink = this.#links.handleWith;
  readonly onLocationTrackingRequest = this.#trackingRequests.handleWith;

  constructor(app: App) {
    super(app);

    const { shell } = this.use(Native);
    if (shell) this.onDestroy(shell.push.onMessage((message) => this.#sort(message)));
  }

  /** Returns the token, or null when the user refuses or the registration fails. */
  async register(): Promise<string | null> {
    try {
      this.token = (await this.use(Native).shell?.push.register()) ?? null;
    } catch (error) {
      this.use(ErrorReports).error('Error registering for push notifications', error);
    }
    return this.token;
  }

  /** After a logout, the user's messages must stop reaching this phone. */
  async unregister(): Promise<void> {
    this.token = null;
    try {
      await this.use(Native).shell?.push.unregister();
    } catch (error) {
      this.use(ErrorReports).error('Error unregistering from push notifications', error);
    }
  }

  #sort({ data, wasTapped }: PushMessage): void {
    const request = trackingRequestIn(data);
    if (request) this.#trackingRequests.deliver(request);

    if (wasTapped && typeof data.url === 'string') this.#links.deliver(data.url);
  }
}

/** The keys stand in the data itself, or under `locationTrackingRequest` as an object or its JSON text. */
function trackingRequestIn(data: JsonObject): JsonObject | null {
  const nested = data.locationTrackingRequest ?? data;
  const request = parseJsonObject(typeof nested === 'string' ? nested : JSON.stringify(nested));

  return request && TRACKING_KEYS.some((key) => key in request) ? request : null;
}
