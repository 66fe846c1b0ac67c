import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import { companyPage } from '@features/management/companies/company';
import { isSurelyOpen } from '@session/guards/surely-opens';
import { BRANCH } from '@session/navigation/perspectives';

/**
 * Returns the link to a meeting's page, which belongs to its organization. Attendees who may not open the pages of this organization
 * see the meeting on the branch's page.
 */
export function meetingLink(meeting: RecordOf<'meeting'>): LinkTarget | undefined {
  const page = companyPage(meeting.organization);
  if (!page) return undefined;

  const own = {
    to: `${page.route}.meetings.show`,
    params: { ...page.params, meeting_id: meeting.id },
  } as const;
  const { branch_id, meeting_id } = own.params;

  return isSurelyOpen(meeting, own)
    ? own
    : { to: `${BRANCH}.meetings.show`, params: { branch_id, meeting_id } };
}
