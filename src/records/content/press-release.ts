import { boolean, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { OutgoingResource } from '@data/server/document';
import { dayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { PLATFORM_ZONE, type Zone } from '@lib/dates/zone';
import { escapeHtml } from '@lib/markup/escape-html';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Configuration } from '@platform/configuration/configuration';

/** The fields that a press release needs before it can be published. */
export const PUBLISHING_PRECONDITIONS = [
  'slug',
  'releasedAt',
  'locationName',
  'headline',
  'subheadline',
  'body',
] as const;

export class PressRelease extends record('press-release', {
  slug: string,
  published: boolean({ default: false }),
  headline: string,
  subheadline: string,
  /** HTML. */
  body: string,
  releasedAt: dateTime,
  releasedAtTimeZoneId: string<Zone>({ default: PLATFORM_ZONE }),
  explicitLocationName: string({ key: 'location-name' }),
  createdAt: dateTime({ readOnly: true }),
}) {
  /** The place in the dateline, such as a town. A new press release starts with the place from the configuration. */
  get locationName(): Maybe<string> {
    const isUntouched = this.isNew && this.explicitLocationName === undefined;
    return isUntouched ? this.use(Configuration).pressReleaseLocation : this.explicitLocationName;
  }

  set locationName(name: Maybe<string>) {
    this.explicitLocationName = name;
  }

  get isPublished(): boolean {
    return this.published;
  }

  get releasedOn(): string | undefined {
    const { releasedAt, releasedAtTimeZoneId: zone } = this;
    return releasedAt && zone ? dayOf(releasedAt, zone) : undefined;
  }

  get sortDate(): Maybe<Date> {
    return this.releasedAt ?? this.createdAt;
  }

  /** The body as HTML, after the known parts of the dateline. */
  get bodyWithPrefix(): string {
    const place = escapeHtml(this.locationName?.toUpperCase() ?? '');
    const dateline = joinPresent([place, formatDay(this.releasedOn, 'MMMM D, YYYY')], ', ');

    return joinPresent([dateline, this.body], ' &mdash; ');
  }

  get url(): string | undefined {
    const { marketingUrl } = this.use(Configuration);
    return this.published && marketingUrl && this.slug ? `${marketingUrl}/news/${this.slug}` : undefined;
  }

  override beforeSave(resource: OutgoingResource): void {
    if (this.isNew) resource.attributes = { ...resource.attributes, 'location-name': this.locationName };
  }
}
