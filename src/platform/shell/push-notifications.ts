import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { ErrorReports } from '../error-reports/error-reports';
import type { Unsubscribe } from '../events/listeners';
import { parseJsonObject, type JsonObject } from '../storage/json';
import { Native } from './native';
import type { PushMessage } from './phone-shell';

const TRACKING_KEYS = ['locationTrackingAction', 'continuousLocationTrackingAction'];

/**
 * Keeps items until there is a handler. When a tap on a message starts the application, the message
 * arrives before its handler exists.
 */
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

/** Registers the phone for push messages, and passes each message on. Does nothing in a browser. */
export class PushNotifications extends Service {
  /** The phone's registration token. Save it in the user's device record. */
  @tracked accessor token: string | null = null;

  readonly #links = new Inbox<string>();
  readonly #trackingRequests = new Inbox<JsonObject>();

  /** Handles the address in a message that the user has tapped. It comes from outside, so check it before you open it. */
  readonly onLink = this.#links.handleWith;
  readonly onLocationTrackingRequest = this.#trackingRequests.handleWith;

  constructor(app: App) {
    super(app);

    const { shell } = this.use(Native);
    if (shell) this.onDestroy(shell.push.onMessage((message) => this.#sort(message)));
  }

  /** Returns the token. Null if the user refuses or the registration fails. */
  async register(): Promise<string | null> {
    try {
      this.token = (await this.use(Native).shell?.push.register()) ?? null;
    } catch (error) {
      this.use(ErrorReports).error('Error registering for push notifications', error);
    }
    return this.token;
  }

  /** Call this at logout, so that this phone gets no more messages for the user. */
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

/** The request can be in `data` itself, or under `locationTrackingRequest`, as an object or as JSON. */
function trackingRequestIn(data: JsonObject): JsonObject | null {
  const nested = data.locationTrackingRequest ?? data;
  const request = parseJsonObject(typeof nested === 'string' ? nested : JSON.stringify(nested));

  return request && TRACKING_KEYS.some((key) => key in request) ? request : null;
}
