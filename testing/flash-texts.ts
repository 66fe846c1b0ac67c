import type { App } from '@core/services/app';
import { FlashMessages } from '@platform/flash/flash-messages';

/** What the notices now showing say, oldest first. */
export function flashTexts(app: App) {
  return app.use(FlashMessages).queue.map(({ message }) => message);
}
