import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import { companyPage } from '@features/management/companies/company';

/** Returns the link to a meeting's page, which belongs to its organization. */
export function meetingLink({ id, organization }: RecordOf<'meeting'>): LinkTarget | undefined {
  const page = companyPage(organization);

  return page && { to: `${page.route}.meetings.show`, params: { ...page.params, meeting_id: id } };
}
