import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { type RecordList, recordLists } from '@data/loading/record-list';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { ORGANIZATION_TYPES, type OrganizationType } from '@session/navigation/perspectives';
import { computed } from 'mobx';

export interface OrganizationKey {
  type: OrganizationType;
  id: Maybe<string>;
}

/** Lists the people of an organization, with all their memberships. */
export class UserLoader extends Service {
  private readonly listsByType = Object.fromEntries(
    ORGANIZATION_TYPES.map((type) => [type, this.listsOf(type)]),
  ) as Record<OrganizationKey['type'], (id: Maybe<string>) => RecordList<'user'>>;

  forOrganization({ type, id }: OrganizationKey): RecordList<'user'> {
    return this.listsByType[type](id);
  }

  /** Returns the loaded memberships of an organization. Load `forOrganization` first to get all of them. */
  membershipsOf({ type, id }: OrganizationKey): RecordOf<'membership'>[] {
    return this.use(Store)
      .peekAll(`${type}-membership`)
      .filter(({ organizationId, isNew, isDeleted }) => organizationId === id && !isNew && !isDeleted);
  }

  private listsOf(type: OrganizationKey['type']) {
    return recordLists(this, 'user', (id) => {
      const memberIds = computed(() => new Set(this.membershipsOf({ type, id }).map(({ userId }) => userId)));

      return {
        query: {
          filter: { [`having_${type}_membership_with`]: id },
          include: 'memberships,memberships.organization',
        },
        holds: (user) => memberIds.get().has(user.id),
        orderBy: (user) => user.name,
        changesWith: [`${type}-membership`],
      };
    });
  }
}
