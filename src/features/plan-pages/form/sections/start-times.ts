import { StartTimeCalculator } from '@features/plan-editing/trucking/start-time-calculator';
import { numberRow } from '@features/plans/editor/attribute-rows';
import type { PlanEditor } from '@features/plans/editor/plan-editor';
import { canChangeSchedule } from '@features/plans/schedule-change/moves-with-work';
import { ScheduleChange } from '../editors/schedule-change';
import { JobSiteStartTime, StartDate, StartSite, StartTime } from '../editors/start-editors';
import { isHaulingDay } from './conditions';

export const startTimes: PlanEditor[] = [
  { Editor: StartDate, card: 'Start', keywords: ['start date', 'day'], when: (plan) => !plan.isTemplateOnly },
  { Editor: StartTime, card: 'Start', keywords: ['start time'] },
  { Editor: StartSite, card: 'Start', keywords: ['start site', 'plant'] },
  {
    Editor: JobSiteStartTime,
    card: 'Start',
    keywords: ['job site start time'],
    when: (plan) => !plan.isTemplateOnly,
  },
  numberRow('Start', 'goalHours', {
    hint: 'The length of the day while it has no segments.',
    suffix: 'hours',
    keywords: ['duration'],
  }),
  {
    Editor: ScheduleChange,
    card: 'Start',
    keywords: ['change schedule', 'move', 'postpone'],
    when: (plan) => !!plan.startTime && canChangeSchedule(plan),
  },
  {
    Editor: StartTimeCalculator,
    keywords: ['start time calculator'],
    when: isHaulingDay,
  },
];
