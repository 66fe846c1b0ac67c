import type { App } from '@core/services/app';
import { FlashMessages } from '@platform/flash/flash-messages';

/** Returns the texts of the notices that show now, the oldest first. */
export function flashTexts(app: App) {
  return app.use(FlashMessages).queue.map(({ message }) => message);
}
