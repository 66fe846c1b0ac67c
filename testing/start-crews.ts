import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { findSourcePlans } from '@features/plan-crew/crew/copying/source-plans';
import { loadRequirements } from '@features/plan-crew/crew/plan-crew';
import { startServices } from './start-services';

/** Two empty plans on days that nothing else is booked for, and ways to staff and load them. */
export async function startCrews() {
  const { app, store, demo, clock } = await startServices();
  const { db } = demo;
  const site = db.get('job-sites', 1);
  const organization = site.one('customer');

  const planOn = (day: string, time: string) =>
    addPlan(site, { 'start-on': day, 'start-time': time, 'explicit-job-site-start-time': time });
  const [sourceRow, targetRow] = [planOn('2031-05-12', '07:00'), planOn('2031-05-13', '08:00')];

  const classificationOf = (row: Row | undefined) =>
    row?.one(row.is('laborers') ? 'labor-classification' : 'equipment-classification');

  const place = (plan: Row, resource: Row | undefined, values = {}) =>
    db.add(resource?.is('laborers') ? 'labor-requirements' : 'equipment-requirements', {
      'job-production-plan': plan,
      'resource-classification': classificationOf(resource),
      resource,
      'is-validating-overlapping': true,
      ...values,
    });

  const hire = (classification: string, user: number) =>
    db.add('laborers', {
      user,
      organization,
      nickname: `Hand ${user}`,
      'labor-classification': db.where('labor-classifications', { name: classification })[0],
    });

  async function load() {
    const target = await store.find('job-production-plan', targetRow.id);
    await findSourcePlans(target, { id: sourceRow.id }, 1);

    return {
      target,
      source: await store.find('job-production-plan', sourceRow.id),
      labor: await loadRequirements(target, 'labor'),
      equipment: await loadRequirements(target, 'equipment'),
    };
  }

  return {
    app,
    store,
    demo,
    clock,
    db,
    sourceRow,
    targetRow,
    place,
    hire,
    load,
    machine: db.get('equipments', 1),
  };
}
