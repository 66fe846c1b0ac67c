import { expect, test } from 'vitest';
import { filteredLineItems, type LineItem, type LineItemFilters, lineItemOptions } from './crew-line-items';

interface Hours {
  type?: string;
  resource?: string;
  minutes?: number;
  breakMinutes?: number | null;
  costCode?: { code: string; description: string | null };
  approvers?: { id: string; name: string }[];
}

const hoursOf = ({ type = 'labor-requirement', resource = '1', minutes = 240, ...rest }: Hours) =>
  ({
    durationMinutes: minutes,
    costCode: rest.costCode ?? null,
    timeSheet: {
      status: 'approved',
      breakMinutes: rest.breakMinutes ?? null,
      subjectResource: { id: resource },
      subjectName: `Resource ${resource}`,
      subject: {
        isA: (name: string) => name === type || name === 'crew-requirement',
        jobProductionPlan: {
          projectId: '7',
          project: { id: '7', name: 'Elm Street' },
          jobProductionPlanTimeCardApprovers: (rest.approvers ?? []).map((user) => ({ user })),
        },
      },
    },
  }) as unknown as LineItem;

const ANNA = { id: '4', name: 'Anna' };

test.each<[string, Hours, LineItemFilters, boolean]>([
  ['4 hours are 4 to 8', { minutes: 240 }, { timeSheetDuration: '4_to_8' }, true],
  ['4 hours are not under 4', { minutes: 240 }, { timeSheetDuration: 'less_than_4' }, false],
  ['8 hours and a minute are over 8', { minutes: 481 }, { timeSheetDuration: 'more_than_8' }, true],
  ['an unknown break is not none', {}, { hasBreakMinutes: 'no' }, false],
  ['an unknown break is no break', {}, { hasBreakMinutes: 'yes' }, false],
  ['any break will do', {}, { hasBreakMinutes: 'all' }, true],
  [
    'a cost code by its description',
    { costCode: { code: '410', description: 'asphalt base' } },
    { costCode: 'AsPh' },
    true,
  ],
  ['no cost code', {}, { costCode: 'asph' }, false],
  ['one of the approvers', { approvers: [ANNA] }, { timeCardApprover: '4' }, true],
  ['no approvers', {}, { timeCardApprover: '4' }, false],
  ['another project', {}, { project: '8' }, false],
])('%s', (_, hours, filters, isShown) => {
  expect(filteredLineItems([hoursOf(hours)], filters).labor).toHaveLength(isShown ? 1 : 0);
});

test('a machine narrows the machines only, and each choice is offered once', () => {
  const machine = (resource: string) =>
    hoursOf({ type: 'equipment-requirement', resource, approvers: [ANNA] });
  const items = [hoursOf({ approvers: [ANNA] }), machine('1'), machine('2')];
  const shown = filteredLineItems(items, { equipment: '2' });

  expect([shown.equipment.length, shown.labor.length]).toEqual([1, 1]);
  expect(lineItemOptions(items)).toMatchObject({
    project: [{ value: '7', label: 'Elm Street' }],
    timeCardApprover: [{ value: '4', label: 'Anna' }],
    laborer: [{ value: '1', label: 'Resource 1' }],
  });
});
