import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import { FlashMessages } from '@platform/flash/flash-messages';

/**
 * Shows in notices why an act was refused, if the user has left the view that would show it. `heading` says what was refused. Call
 * this at the end of an act that goes on without its view.
 */
export function tellIfLeft(view: Owner, heading: string, reasons: readonly (ErrorObject | string)[]): void {
  if (!view.isDestroyed) return;
  for (const { detail } of errorObjectsOf(reasons)) view.use(FlashMessages).error(detail, { label: heading });
}
