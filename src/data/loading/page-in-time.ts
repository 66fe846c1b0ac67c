import { ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { race, sleep } from '@core/tasks/waits';
import { FlashMessages } from '@platform/flash/flash-messages';
import { isServerBusy } from './patiently';

export interface PageTimeLimits {
  /** A page that takes longer counts as a time-out. It is then requested again, with fewer rows. */
  maxPageSeconds?: number;
  /** Shown to the user while the server is too busy to send a page. */
  timeOutMessage?: string;
  /** The longest pause, in milliseconds, before a page is requested again. Each client waits for a random part of it. */
  onTimeoutJitter?: number;
}

/** Waits for one page of a long load. If it times out, this fails, so that the caller can try again. */
export function* pageInTime<T>(
  owner: Pick<Owner, 'use'>,
  page: Run<T>,
  { maxPageSeconds, timeOutMessage, onTimeoutJitter }: PageTimeLimits,
): Flow<T> {
  try {
    if (!maxPageSeconds) return yield* page;

    yield* race([page, sleep(maxPageSeconds * 1000)]);
    if (page.isSuccessful) return page.value as T;
    throw new ServerError([{ status: '504', detail: 'The server took too long to respond.' }]);
  } catch (failure) {
    if (isServerBusy(failure)) {
      const flashMessages = owner.use(FlashMessages);
      const isShown = flashMessages.queue.some(({ message }) => message === timeOutMessage);
      if (timeOutMessage && !isShown) flashMessages.warning(timeOutMessage);
      if (onTimeoutJitter) yield* sleep(onTimeoutJitter * Math.random());
    }
    throw failure;
  }
}
