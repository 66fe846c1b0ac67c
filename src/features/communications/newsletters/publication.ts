import { dayOf } from '@lib/dates/day';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import type { Newsletter } from '@records/content/newsletter';

export type Publication = 'draft' | 'scheduled' | 'published';

/** The actions that a save can include besides the text. Each button of the form has one. */
export type PublicationAction = 'test' | 'publish' | 'schedule' | 'unpublish';

type State = Pick<Newsletter, 'isPublished' | 'publishedOn'>;

/** `today` is the day on the device's clock. */
export function publicationOf({ isPublished, publishedOn }: State, today: string): Publication {
  if (!isPublished) return 'draft';

  return publishedOn && publishedOn > today ? 'scheduled' : 'published';
}

/**
 * Every save says whether it asks for notifications, so that it does not repeat an earlier request. A newsletter that is published
 * at once gets the day in Chicago.
 */
export function publicationValues(action: string | undefined, { now, day }: { now: Date; day?: string }) {
  const requests = { isTestNotification: action === 'test', createNotificationsNow: action === 'publish' };

  if (action === 'publish') return { ...requests, isPublished: true, publishedOn: dayOf(now, PLATFORM_ZONE) };
  if (action === 'unpublish') return { ...requests, isPublished: false, publishedOn: null };
  if (action === 'schedule') return { ...requests, isPublished: true, publishedOn: day };

  return requests;
}
