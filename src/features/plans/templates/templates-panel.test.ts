import { addPlan } from '@demo/domains/plans/add-plan';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { JobProductionPlanTemplatesLoader } from './job-production-plan-templates-loader';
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

test('a template that a colleague has just made is among those beside the board', async () => {
  const { app, demo } = await startServices();
  await app.use(JobProductionPlanTemplatesLoader).fetchTemplatesForOrganization.perform('customer', '1');
  const made = addPlan(demo.db.get('job-sites', 1), {
    'is-template': true,
    'template-name': 'Night milling',
  });

  const panel = new TemplatesPanelState(app, {
    organizationModelName: 'customer',
    organizationId: '1',
    startOn: '',
    endOn: '',
    selectedTemplateIds: '',
    setSelectedTemplateIds: () => {},
  });
  panel.setUp();
  await panel.fetchJobProductionPlanTemplatesTask.wait();

  expect(panel.templates.map(({ id }) => id)).toContain(made.id);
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
