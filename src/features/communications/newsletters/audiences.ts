import { MetadataService } from '@data/caches/metadata-service';
import { isJsonObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import type { Option } from '@ui/selects/option';

const ADMINISTRATORS = 'admins';

const TRUCKER_SCOPES = new Set([
  'having_trucker_membership',
  'having_trucker_manager_membership',
  'having_recent_driver_assignment',
  'having_active_driver_day',
  'having_trucker_financial_contact_assignment',
]);

export class NewsletterAudiences extends MetadataService {
  readonly modelName = 'newsletter';

  /**
   * Returns the audiences for newsletters of this type of organization. Without a type, these are the audiences for administrators'
   * newsletters.
   */
  forOrganization(type: Maybe<string>): Option<string>[] {
    const list = this.meta['user-scopes'];

    return (Array.isArray(list) ? list : [])
      .filter((option) => isJsonObject(option) && typeof option.value === 'string')
      .map(({ value, label }: Option<string>) => ({ value, label: label || value }))
      .filter(({ value }) => suits(value, type));
  }
}

function suits(scope: string, type: Maybe<string>): boolean {
  if (!type) return true;
  if (scope === ADMINISTRATORS) return false;
  if (type === 'trucker') return !scope.includes('customer');

  return type !== 'customer' || !TRUCKER_SCOPES.has(scope);
}
