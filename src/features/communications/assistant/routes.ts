import { mount } from '@core/router/tree/mount';

export const routes = mount('', {
  'hey-brivo': () => import('./screens/hey-brivo.route'),
  'browse.questions.show': () => import('./screens/question.view'),
});
