import { mount } from '@core/router/tree/mount';
import { ADMIN } from '@session/navigation/perspectives';

export const routes = [
  mount('browse', {
    questions: {
      title: 'Questions',
      page: () => import('./screens/questions.view'),
      sidebar: { group: 'Other', icon: 'question-circle' },
    },
  }),
  mount(ADMIN, {
    'question-triage': {
      title: 'Question Triage',
      page: () => import('./screens/triage.view'),
      sidebar: { group: 'Activity', icon: 'question-circle' },
    },
  }),
];
