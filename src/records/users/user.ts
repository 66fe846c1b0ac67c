import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, json, meta, number, string } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import type { BaseModel } from '@data/records/base-model';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { isPresent, type Maybe } from '@lib/values/presence';
import { ORGANIZATION_TYPES } from '@session/navigation/perspectives';
import { uniqueContact } from '../validators/unique-contact';
import { withCountryPrefix } from './contact-methods';
import type { DeviceInfo } from './device';

export const VERBOSE_LOGGING_END_AT_HOURS = 24;

interface PulledTrailer {
  id: number | string;
  trucker_id: number | string;
  classification_name: string;
}

interface UserMeta {
  current_user_can_update: boolean;
  is_generating_notification_posts: boolean;
  is_transmitting_location: boolean;
  is_driver: boolean;
  is_driver_on_active_shift: boolean;
  is_driver_on_active_driver_day: boolean;
  is_laborer: boolean;
  is_laborer_on_active_labor_requirement: boolean;
  driver_experience: { driver_days: number };
  trailer_coassignment_statistics: {
    previous: PulledTrailer | null;
    frequencies: readonly (PulledTrailer & { count: number })[];
  };
}

/** A person: somebody who can sign in, drive, work in a crew, be called, or write comments. */
export class User extends record(
  'user',
  {
    name: string,
    emailAddress: string,
    mobileNumber: string,
    mobileNumberFormatted: string({ readOnly: true }),
    timeZoneId: string,
    darkMode: string<'on' | 'off' | 'auto'>(),
    isAdmin: boolean,
    isCustomerSuccess: boolean,
    isSuspendedFromDriving: boolean,
    referenceData: json<Record<string, string>>({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),

    /** Each line is a rule. */
    notificationPreferencesExplicit: string,
    isGeneratingNotificationPostsExplicit: json<boolean>(),

    hasDevice: boolean({ readOnly: true }),
    lastDeviceInfo: json<DeviceInfo>({ readOnly: true }),
    lastNativeAppVersion: string({ readOnly: true }),
    lastDeviceLocationEventAt: dateTime({ readOnly: true }),
    minimumDriverTrackingMinutes: number({ readOnly: true }),
    xVerboseLoggingEndAt: dateTime,
    isVerboseLoggingEnabled: boolean({ readOnly: true }),

    isMasquerading: boolean({ clientOnly: true, default: false }),
    masqueradeId: string({ clientOnly: true }),
    masqueradeName: string({ clientOnly: true }),

    memberships: hasMany('membership', { readOnly: true }),
    brokerMemberships: hasMany('broker-membership', { inverse: 'user' }),
    customerMemberships: hasMany('customer-membership', { inverse: 'user' }),
    truckerMemberships: hasMany('trucker-membership', { inverse: 'user' }),
    developerMemberships: hasMany('developer-membership', { inverse: 'user' }),
    materialSupplierMemberships: hasMany('material-supplier-membership', { inverse: 'user' }),
    userCredentials: hasMany('user-credential', { inverse: 'user' }),
    userLanguages: hasMany('user-language', { inverse: 'user' }),
    userUiTours: hasMany('user-ui-tour', { inverse: 'user' }),
    truckerReferrals: hasMany('trucker-referral', { inverse: 'user' }),
    meetingAttendees: hasMany('meeting-attendee'),
    meetingsAsOrganizer: hasMany('meeting'),
    openDoorIssues: hasMany('open-door-issue'),
    jobSiteTimes: hasMany('job-site-time'),
    customerSuccessResponsibleKeyResults: hasMany('key-result'),
    resourceUnavailabilities: hasMany('resource-unavailability'),
    lastDeviceDiagnostic: belongsTo('device-diagnostic', { readOnly: true }),

    meta: meta<UserMeta>(),
  },
  { is: ['has-driver-facts', 'material-transaction-source'] },
) {
  get isNotAdmin(): boolean {
    return !this.isAdmin;
  }

  get preferredColorModeClass(): 'dark' | 'light' {
    return this.darkMode === 'on' ? 'dark' : 'light';
  }

  get mobileNumberWithPrefix(): Maybe<string> {
    return withCountryPrefix(this.mobileNumber);
  }

  /** Whether the user gets a feed of notifications. If the request did not name this meta key, only their own choice is known. */
  get isGeneratingNotificationPosts(): boolean {
    return this.meta.is_generating_notification_posts ?? this.isGeneratingNotificationPostsExplicit ?? false;
  }

  /** The time zones of the user's organizations that are loaded, and the platform's. */
  get relevantTimeZones(): string[] {
    const zones = this.memberships
      .map((membership) => membership.getValue('organization.defaultTimeZoneId'))
      .filter((zone) => typeof zone === 'string');

    return uniq([...zones.filter(isPresent), PLATFORM_ZONE]).toSorted();
  }

  matchesNameEmailOrMobileNumber(word: string): boolean {
    const texts = [this.name, this.emailAddress, this.mobileNumber, this.mobileNumberFormatted];
    return texts.some((text) => containsText(text, word));
  }

  /** Whether the user is a member of an organization. This asks the server, because not all memberships may be loaded. */
  @lazy get isMemberOfOrganizationTask(): Task<boolean, [organization: Maybe<BaseModel>]> {
    return task(this as User, function* (organization: Maybe<BaseModel>): Flow<boolean> {
      const type = ORGANIZATION_TYPES.find((name) => name === organization?.recordSchema.resource);
      if (!type || !organization?.id || this.isNew) return false;

      const filter = { organization: organization.id, user: this.id };
      const memberships = yield* this.use(Store).query(`${type}-membership`, { filter, page: { limit: 1 } });
      return memberships.length > 0;
    });
  }

  @lazy get validations(): Validations {
    // Checks only the values that were changed. Otherwise, an old number from abroad would block every save.
    const isTyped = (name: string) => this.isNew || name in this.changedAttributes();

    return validations(this, () => ({
      name: validates.presence(),
      emailAddress: isTyped('emailAddress') && [
        validates.format({ type: 'email', allowBlank: true }),
        uniqueContact(this, 'emailAddress'),
      ],
      mobileNumber: isTyped('mobileNumber') && [
        validates.format({ type: 'phone', allowBlank: true }),
        uniqueContact(this, 'mobileNumber'),
      ],
    }));
  }
}
