import { useService } from '@core/services/use-service';
import { isBefore } from '@lib/dates/compare-dates';
import { hoursBetween } from '@lib/dates/instant';
import { whyUnable } from '@lib/hauling/who-can-work';
import { joinPresent } from '@lib/text/join';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { SelectBox } from '@ui/selection/select-box';
import { observer } from 'mobx-react-lite';
import { type MouseEvent, useState } from 'react';
import type { Requirement } from '../plan-crew';
import type { CrewSection } from './crew-section';
import { RequirementDetails } from './requirement-details';
import { ResourceSelect } from './resource-select';

const REASONABLE_REQUIREMENT_HOURS = 14;

interface Props {
  section: CrewSection;
  requirement: Requirement;
  onDelete: () => void;
}

export const RequirementRow = observer(function RequirementRow({ section, requirement, onDelete }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const { formatEnd } = useService(DateTimeFormatter);
  const { resource, startAtEffective: start, endAtEffective: end } = requirement;

  const name =
    requirement.classificationName ?? (requirement.classificationId ? 'Requirement' : 'Unclassified');
  const operator =
    requirement.crewType === 'equipment' ? requirement.laborRequirement?.resource?.nickname : null;
  const otherJobs = resource && section.otherJobsOf(resource);
  const dropAt =
    requirement.crewType === 'equipment' ? requirement.inboundMovementRequirement?.destinationAtMax : null;

  const warnings = [
    resource && OPEN_STATUSES.has(section.props.plan.status) && whyUnable(resource),
    otherJobs && `Also on ${otherJobs}`,
    resource && section.unavailabilityOf(resource) && 'Unavailable that day',
    // If the crew starts earlier, the lowboys that bring its machines keep their time.
    isBefore(start, dropAt) && `Lowboy by ${formatEnd(start, dropAt, { timeZone: zoneOf(requirement) })}`,
    start &&
      end &&
      hoursBetween(start, end) > REASONABLE_REQUIREMENT_HOURS &&
      `Over ${REASONABLE_REQUIREMENT_HOURS} hours`,
  ];

  function extendSelection(event: MouseEvent) {
    if (!event.shiftKey) return;

    // Waits for the checkbox's own change, which may untick this row.
    setTimeout(() => section.selectClassificationOf(requirement));
  }

  return (
    <li>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2 px-gutter py-2.5">
        {section.isBulkSelecting && (
          <div onClickCapture={extendSelection}>
            <SelectBox selection={section.selection} item={requirement} name={name} />
          </div>
        )}

        <div className="min-w-0 grow basis-56 space-y-0.5">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <span className="min-w-0 font-medium wrap-break-word">{name}</span>
            {warnings.map(
              (text) =>
                text && (
                  <Badge key={text} tone="yellow">
                    {text}
                  </Badge>
                ),
            )}
          </div>
          <p className="line-clamp-2 text-xs wrap-break-word text-ink-muted">
            {joinPresent(
              [
                requirement.timingEffective,
                operator && `Run by ${operator}`,
                requirement.projectCostClassification?.name,
                requirement.note,
              ],
              ' · ',
            )}
          </p>
        </div>

        <div className="flex w-full min-w-0 items-center gap-1 sm:w-80">
          <ResourceSelect
            choices={section}
            requirement={requirement}
            label={`Assigned as ${name}`}
            isLabelHidden
            size="sm"
            className="min-w-0 grow"
            value={requirement.resourceId}
            onChange={(id) =>
              id ? section.assignTask.start(requirement, id) : section.unAssignTask.start(requirement)
            }
          />
          <Btn
            variant="ghost"
            size="sm"
            icon={isOpen ? 'chevron-up' : 'sliders'}
            aria-label={`Details of ${name}`}
            aria-expanded={isOpen}
            tooltip="Details"
            onClick={() => setIsOpen(!isOpen)}
          />
          <Btn
            variant="ghost"
            size="sm"
            icon="trash-alt"
            aria-label={`Delete ${name}`}
            tooltip="Delete"
            onClick={onDelete}
          />
        </div>
      </div>

      {isOpen && <RequirementDetails section={section} requirement={requirement} />}
    </li>
  );
});
