import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  equipment: {
    title: 'Equipment',
    redirect: '~equipment.trailers',
    admits: ['isManagerOfTrucker'],
  },
});
