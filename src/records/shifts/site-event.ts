import { belongsTo, dateTime, meta, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export type SiteEventType = 'arrive_site' | 'depart_site' | 'start_work' | 'stop_work';
export type SiteEventKind = 'load' | 'pour' | 'unload';

/** Asks whether the user may correct or delete each event. */
export const SITE_EVENT_META = { site_event: 'current_user_can_update,current_user_can_destroy' };

/** A driver has arrived at a site or left it, or has started or finished work there. */
export class SiteEvent extends record('site-event', {
  eventType: string<SiteEventType>(),
  eventKind: string<SiteEventKind>(),
  eventAt: dateTime,
  eventLatitude: number,
  eventLongitude: number,
  eventSite: belongsTo(['job-site', 'material-site', 'parking-site']),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
  materialTransaction: belongsTo('material-transaction'),
  broker: belongsTo('broker', { readOnly: true }),
  trucker: belongsTo('trucker', { readOnly: true }),
  meta: meta<{ current_user_can_update: boolean; current_user_can_destroy: boolean }>(),
}) {
  get isProofOfDelivery() {
    return isProofOfDelivery(this);
  }
}

export function isProofOfDelivery({
  eventType,
  eventKind,
}: Partial<Pick<SiteEvent, 'eventType' | 'eventKind'>>): boolean {
  return eventType === 'start_work' && eventKind === 'unload';
}
