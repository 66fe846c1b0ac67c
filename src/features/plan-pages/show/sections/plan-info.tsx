import type { PlanProps } from '@features/plans/frame/plan';
import { yesNo } from '@lib/labels/value-labels';
import { humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CardAddressRow } from '@ui/cards/card-address-row';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { PhoneLink } from '@ui/rights/phone-link';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';

/** The job's facts, such as its project and developer. Rows without a value are left out. */
export const PlanInfo = observer(function PlanInfo({ plan }: PlanProps) {
  const formatDateTime = useFormatDateTime();
  const { jobSite } = plan;

  const facts = {
    'At the job site':
      (plan.startTime || plan.explicitJobSiteStartTime) &&
      formatDateTime(plan.jobSiteStartAt, 'LT', { timeZone: zoneOf(plan) }),
    Project: plan.project?.name,
    Developer: plan.developer?.name,
    'Business unit': plan.businessUnit?.companyName,
    'Prevailing wage': plan.isPrevailingWage && yesNo(true),
    'Schedule locked': plan.isScheduleLocked && yesNo(true),
  };

  return (
    <>
      {jobSite && (
        <>
          <CardRow label="Job site">
            <TextLink to="~job-sites.show" params={{ job_site_id: jobSite.id }}>
              {jobSite.name}
            </TextLink>
          </CardRow>
          <CardAddressRow latitude={jobSite.addressLatitude} longitude={jobSite.addressLongitude}>
            {jobSite.address}
          </CardAddressRow>
        </>
      )}

      {Object.entries(facts).map(
        ([label, value]) =>
          value && (
            <CardRow key={label} label={label}>
              {value}
            </CardRow>
          ),
      )}

      {plan.contacts.map(({ contact_type, user_id, name, mobile_number }) => (
        <CardRow
          key={joinPresent([contact_type, String(user_id)], ' ')}
          label={humanize(contact_type) || 'Contact'}
        >
          <span className="flex flex-wrap gap-x-3 wrap-anywhere">
            {name}
            <PhoneLink person={{ id: String(user_id), mobileNumber: mobile_number }} />
          </span>
        </CardRow>
      ))}

      {plan.dispatchInstructions && (
        <CardRow label="Dispatch instructions">
          <Markdown text={plan.dispatchInstructions} keepLineBreaks />
        </CardRow>
      )}
      <CardRow label="Notes">{plan.notes && <Markdown text={plan.notes} keepLineBreaks />}</CardRow>
    </>
  );
});
