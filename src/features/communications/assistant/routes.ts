import { mount } from '@core/router/tree/mount';

export const routes = mount('', {
  'hey-brivo': { title: 'Hey Brivo', page: () => import('./screens/hey-brivo.view') },
  'browse.questions.show': () => import('./screens/question.view'),
});
