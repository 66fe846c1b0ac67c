import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { mean } from '@lib/numbers/statistics';

const beneath = (parent: Row) => parent.db.where('objectives', { parent });

/** Returns the progress that a user entered. Without one, it is the mean progress of the objectives beneath. */
function progressOf(keyResult: Row): number {
  const entered = keyResult.get('completion-percentage');

  return typeof entered === 'number' ? entered : (mean(beneath(keyResult).map(objectiveProgress)) ?? 0);
}

function objectiveProgress(objective: Row): number {
  const wins = objective.many('key-results').filter((each) => each.text('status') !== 'scrapped');

  return mean([...wins.map(progressOf), ...beneath(objective).map(objectiveProgress)]) ?? 0;
}

export const objectives = resource('objectives', {
  required: ['name'],
  computed: { 'completion-percentage-calculated': objectiveProgress },
  dependents: ['key-results', 'objective-stakeholder-classifications'],
});

export const keyResults = resource('key-results', {
  required: ['title', 'objective'],
  computed: {
    'completion-percentage-calculated': progressOf,
    'title-summary-implicit': (keyResult) => keyResult.text('title').split(' ').slice(0, 2).join(' '),
    'title-summary': (keyResult) =>
      keyResult.text('title-summary-explicit') || keyResult.text('title-summary-implicit'),
  },
});

export const keyResultActions = (['scrapped', 'unscrapped'] as const).map((status) =>
  resource(`key-result-${status.replace('ped', 'pages')}`, {
    required: ['key-result'],
    onCreate: (action) => void action.one('key-result')?.set({ status }),
  }),
);

export const stakeholderInterests = resource('objective-stakeholder-classifications', {
  required: ['objective', 'stakeholder-classification'],
});
