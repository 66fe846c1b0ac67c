import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { isMeantFor } from './template-groups';
import { TemplatesPanelState } from './templates-panel-state';

test.each([
  [null, null, true],
  ['2031-06-02', '2031-06-15', true],
  ['2031-06-02', '2031-06-16', false],
  ['2031-05-01', null, true],
  [null, '2031-05-31', false],
])('a template for %s to %s is meant for the first half of June: %s', (min, max, isMeant) => {
  expect(isMeantFor({ templateStartOnMin: min, templateStartOnMax: max }, '2031-06-01', '2031-06-15')).toBe(
    isMeant,
  );
});

test('a partly chosen group is taken out whole, any other is added, and the grouping is remembered', async () => {
  const { app } = await startServices();
  const choices: string[] = [];
  const open = () =>
    new TemplatesPanelState(app, {
      organizationModelName: 'broker',
      organizationId: '1',
      startOn: '',
      endOn: '',
      selectedTemplateIds: '12,,15,',
      setSelectedTemplateIds: (ids) => choices.push(ids),
    });

  open().toggleTemplates(['15', '16']);
  open().toggleTemplates(['16', '17']);
  open().grouping = ['planner'];

  expect(choices).toEqual(['12', '12,15,16,17']);
  expect(open().grouping).toEqual(['planner']);
});
