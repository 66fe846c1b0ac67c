import type { RouteMember } from '@core/router/route-member';
import type { Params } from '@core/router/route-name';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { Maybe } from '@lib/values/presence';
import { surelyOpens } from '@session/guards/surely-opens';
import { leadOn } from '@session/navigation/lead-on';
import { companyPage } from './company';

/**
 * For links that have only a record's id. Leads on to the record's page in its organization. If there is none, or if the user
 * may not open it, this returns, and the present page shows the record.
 */
export function* leadToCompany(
  route: RouteMember,
  organization: Maybe<RecordOf<'organization'>>,
  page: 'open-door-issues.show' | 'public-praises.show',
  id: Params,
): Flow {
  const company = companyPage(organization);
  if (!company) return;

  const to = `${company.route}.${page}` as const;
  const params = { ...company.params, ...id };
  if (yield* surelyOpens(route, { to, params })) yield* leadOn(route, to, { params });
}
