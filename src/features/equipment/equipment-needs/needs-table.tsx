import { useService } from '@core/services/use-service';
import { NoteDialog } from '@features/plan-crew/movements/note-dialog';
import { planLink } from '@features/plans/navigation/plan-link';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { formatKey } from '@lib/labels/key-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { MobilizationMethods } from '@records/equipment/mobilization-methods';
import { zoneOf } from '@records/zones/zone-of';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { TextLink } from '@ui/navigation/text-link';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DrivingTime } from './driving-time';
import type { Need, NeedPair } from './need-pairs';

/** The columns whose values are buttons. A click on a value shows only the needs that have it. */
const ATTRIBUTES = {
  Equipment: ({ resource }: Need) => formatEquipmentLabel(resource) || null,
  Classification: ({ resourceClassification }: Need) => resourceClassification?.name,
  Plan: ({ jobProductionPlan: plan }: Need) => joinPresent([plan?.jobNumber, plan?.jobName], ' '),
  Planner: ({ jobProductionPlan: plan }: Need) => plan?.planner?.name,
  Mobilization: ({ calculatedMobilizationMethod: method }: Need) => method && formatKey(method),
} satisfies Record<string, (need: Need) => Maybe<string>>;

type Attribute = keyof typeof ATTRIBUTES;

interface Props {
  requirements: readonly Need[];
  /** The keys are the ids of the needs. */
  pairs: ReadonlyMap<string, NeedPair>;
  mobilization: string;
  setMobilization: (method: string) => void;
}

export const NeedsTable = observer(function NeedsTable({
  requirements,
  pairs,
  mobilization,
  setMobilization,
}: Props) {
  const methods = useService(MobilizationMethods);
  const viewer = useService(SessionUser);
  const formatWhen = useFormatWhen();
  const [filter, setFilter] = useState<{ attribute: Attribute; value: string } | null>(null);
  const [editing, setEditing] = useState<Need | null>(null);

  const ofMethod = requirements.filter(
    (need) => !mobilization || mobilization === 'all' || need.calculatedMobilizationMethod === mobilization,
  );
  const rows = ofMethod.filter((need) => !filter || ATTRIBUTES[filter.attribute](need) === filter.value);

  function toggleFilter(attribute: Attribute, value: string) {
    const isActive = filter?.attribute === attribute && filter.value === value;
    setFilter(isActive ? null : { attribute, value });
  }

  const filtering = (attribute: Attribute, isWideOnly = false): Column<Need> => ({
    header: attribute,
    value: ATTRIBUTES[attribute],
    isWideOnly,
    cell(need) {
      const value = ATTRIBUTES[attribute](need);
      const isFiltered = filter?.attribute === attribute && filter.value === value;

      return (
        value && (
          <button
            type="button"
            aria-pressed={isFiltered}
            title={value}
            className={cn(
              'max-w-56 cursor-pointer truncate rounded-sm text-left hover:underline',
              isFiltered && 'font-semibold text-accent-ink',
            )}
            onClick={() => toggleFilter(attribute, value)}
          >
            {value}
          </button>
        )
      );
    },
  });

  return (
    <>
      <DataTable
        title="Equipment Needs"
        rows={rows}
        emptyText="No plan needs equipment like this on these days."
        actions={
          <>
            {filter && (
              <Btn
                size="sm"
                variant="soft"
                iconEnd="times"
                className="max-w-56"
                aria-label={`Not only ${filter.value}`}
                onClick={() => setFilter(null)}
              >
                <span className="truncate">{filter.value}</span>
              </Btn>
            )}
            <Select<string>
              label="Mobilization"
              isLabelHidden
              size="sm"
              {...loadingProps(methods.metadata)}
              options={keyOptions(methods.options)}
              blankLabel="Any mobilization"
              isClearable
              value={mobilization === 'all' ? null : mobilization || null}
              onChange={(method) => setMobilization(method ?? '')}
            />
          </>
        }
        columns={[
          {
            header: 'Start',
            value: (need) => need.neededFrom,
            cell: (need) => (
              <>
                {formatWhen(need.startAtEffective ?? need.jobProductionPlan?.startOn, {
                  timeZone: zoneOf(need),
                })}{' '}
                <SetbackBadge plan={need.jobProductionPlan} />
              </>
            ),
          },
          filtering('Equipment'),
          filtering('Classification', true),
          {
            header: 'Weight',
            type: 'number',
            isWideOnly: true,
            value: (need) => need.resource?.weightLbs,
            cell: ({ resource }) => resource?.weightLbs && `${formatNumber(resource.weightLbs)} lbs`,
          },
          filtering('Plan'),
          filtering('Planner', true),
          { header: 'Approver', isWideOnly: true, value: (need) => approverOf(need, viewer) },
          filtering('Mobilization', true),
          {
            header: 'Moves',
            isWideOnly: true,
            value: (need) =>
              joinPresent(
                [need.requiresInboundMovement && 'In', need.requiresOutboundMovement && 'Out'],
                ', ',
              ),
          },
          {
            header: 'Days between',
            type: 'number',
            isWideOnly: true,
            value: (need) => pairs.get(need.id)?.startDaysOffset,
            cell: (need) => formatNumber(pairs.get(need.id)?.startDaysOffset, { type: 'hours' }),
          },
          {
            header: 'Drive',
            isWideOnly: true,
            cell: (need) => {
              const pair = pairs.get(need.id);
              return pair && <DrivingTime pair={pair} />;
            },
          },
          {
            header: 'Note',
            value: (need) => need.note,
            className: 'whitespace-normal min-w-40',
            cell: (need) => (
              <Btn
                size="xs"
                variant="ghost"
                className={cn('max-w-full', need.note && 'print:inline-flex')}
                aria-label={joinPresent([
                  'Note for',
                  ATTRIBUTES.Equipment(need) ?? ATTRIBUTES.Classification(need),
                ])}
                onClick={() => setEditing(need)}
              >
                <span className="truncate">{need.note || 'Add'}</span>
              </Btn>
            ),
          },
          { header: 'Open', isHeaderHidden: true, cell: (need) => <Links need={need} /> },
        ]}
      />
      {editing && <NoteDialog model={editing} onClose={() => setEditing(null)} />}
    </>
  );
});

/** Returns the person to call about the crew. */
function approverOf({ jobProductionPlan: plan }: Need, viewer: SessionUser): string | undefined {
  const approver = plan?.laborRequirements.find(
    ({ resourceClassification }) => resourceClassification?.isTimeCardApprover,
  )?.laborer?.user;

  return joinPresent([approver?.name, viewer.contactsOf(approver).mobileNumberFormatted], ', ') || undefined;
}

const Links = observer(function Links({ need }: { need: Need }) {
  const { jobProductionPlan: plan, resource } = need;
  const owner = resource?.organizationModelName?.split('.').at(-1);

  return (
    <span className="flex gap-3">
      {plan && (
        <TextLink
          {...planLink(plan)}
          query={{ openCards: 'planning_section,equipment_requirements_section' }}
        >
          Plan
        </TextLink>
      )}
      {resource && (owner === 'broker' || owner === 'customer') && (
        <TextLink
          to={owner === 'broker' ? `${BRANCH}.equipments.show.edit` : `${CUSTOMER}.equipments.show.edit`}
          params={{ customer_id: resource.organizationId, equipment_id: resource.id }}
        >
          Machine
        </TextLink>
      )}
    </span>
  );
});
