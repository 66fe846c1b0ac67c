import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addPlan } from '@demo/domains/plans/add-plan';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { addHours } from '@lib/dates/instant';
import { instantAt } from '@lib/dates/time-of-day';
import { sumBy } from '@lib/numbers/statistics';
import { FlashMessages } from '@platform/flash/flash-messages';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { zoneOf } from '@records/zones/zone-of';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startWithPlan } from '@testing/start-with-plan';
import { Confirm } from '@ui/overlays/confirm';
import { assert, describe, expect, it } from 'vitest';
import { MaterialForm } from './editor/material-form';
import { materialTypeScope } from './editor/material-type-scope';
import { fetchMaterialHistory, reusableMaterials } from './material-history';
import { materialQuantity } from './plan-material';
import { removeAllMaterials, removeMaterial } from './remove-material';
import { savePlanSite } from './save-plan-site';
import { canCreateTickets } from './tickets/can-create-tickets';
import { oneClickObstacles, oneClickStatus } from './tickets/one-click-status';

const SITES = 'job-production-plan-material-sites';

/** Adds a second material at the site of the first. The user makes its tickets. */
async function startWithSharedSite() {
  const started = await startWithPlan();
  const { app, plan, materials, demo } = started;
  const [first] = materials;
  const run = <T>(flow: Flow<T>) => spawn(plan, () => flow);

  const form = new MaterialForm(app, { plan, template: first });
  form.materialTypeId = demo.db.add('material-types', { name: 'Curb Mix' }).id;
  form.defaultTicketMaker = 'user';
  await run(form.save());

  const added = plan.jobProductionPlanMaterialTypes.find(
    (each) => each.materialTypeId === form.materialTypeId,
  );
  assert(first && added?.relatedJobProductionPlanMaterialSite);
  const site = demo.db.get(SITES, added.relatedJobProductionPlanMaterialSite.id);

  return { ...started, run, first, added, site };
}

describe('a plan’s materials', () => {
  it('keeps the site until its last material is removed', async () => {
    const { run, plan, first, added, site, demo } = await startWithSharedSite();
    expect([first.isUserTicketMaker, added.isUserTicketMaker]).toEqual([false, true]);

    await run(removeMaterial(plan, added));
    expect(site.get('user-ticket-maker-material-type-ids')).toEqual([]);

    const sameSite = plan.jobProductionPlanMaterialTypes.filter(
      (each) => each.materialSiteId === first.materialSiteId,
    );
    for (const material of sameSite) await run(removeMaterial(plan, material));
    expect(demo.db.find(SITES, site.id)).toBeUndefined();
  });

  it('offers to take its segments along when a material becomes another, or comes from another plant', async () => {
    const { app, plan, materials, row, demo } = await startWithPlan();
    const [material, other] = materials;
    assert(material && other);
    const { db } = demo;
    const placed = () =>
      row.many('job-production-plan-segments').map((segment) => segment.one('material-type')?.text('name'));
    const before = placed();
    const former = material.materialType?.name;

    const [base, surface] = ['Base', 'Surface'].map((code) => db.add('cost-codes', { code }));
    const [segment] = row.many('job-production-plan-segments');
    segment?.set({ 'cost-code': base });
    db.get('job-production-plan-material-types', material.id).set({ 'default-cost-code': base });
    await material.reload();

    const form = new MaterialForm(app, { plan, material });
    const saveWithSegments = async () => {
      const saving = spawn(plan, () => form.save());
      await waitFor(() =>
        expect(app.use(Confirm).current?.message).toMatch(/^The plan’s segments still ask/),
      );
      app.use(Confirm).current?.answer(true);
      await saving;
    };

    form.materialTypeId = db.add('material-types', { name: 'N70 Surface' }).id;
    form.defaultCostCodeId = surface?.id;
    await saveWithSegments();
    expect(segment?.one('cost-code')).toBe(surface);
    expect(before).toContain(former);
    expect(placed()).toEqual(before.map((name) => (name === former ? 'N70 Surface' : name)));

    form.materialSiteId = db.add('material-sites', { name: 'North Plant' }).id;
    await saveWithSegments();
    const movedTo = row
      .many('job-production-plan-segments')
      .filter((segment) => segment.one('material-site')?.text('name') === 'North Plant');
    expect(movedTo.map((segment) => segment.one('material-type')?.text('name'))).toEqual(['N70 Surface']);
  });

  it('says which segments the server has not changed along with a material', async () => {
    const { app, plan, materials, demo } = await startWithPlan();
    const form = new MaterialForm(app, { plan, material: materials[0] });
    form.materialTypeId = demo.db.add('material-types', { name: 'N70 Surface' }).id;
    const path = '/v1/job-production-plan-segments';
    demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Locked', times: 1 });

    const saving = spawn(plan, () => form.save());
    await waitFor(() => expect(app.use(Confirm).current).toBeTruthy());
    app.use(Confirm).current?.answer(true);
    await saving;
    expect(flashTexts(app)).toEqual([
      'Locked',
      expect.stringMatching(/^The plan’s segments still ask for .* Change them, too\.$/),
    ]);
  });

  it('warns that no segment asks for a material that was taken for another of the plan in between', async () => {
    const { app, plan, materials } = await startWithPlan();
    const [material, other] = materials;
    assert(material && other);
    const former = material.materialTypeId;

    const form = new MaterialForm(app, { plan, material });
    form.materialTypeId = other.materialTypeId;
    const saving = spawn(plan, () => form.save());
    await waitFor(() => expect(app.use(Confirm).current).toBeTruthy());
    app.use(Confirm).current?.answer(true);
    await saving;
    expect(flashTexts(app)).toEqual([]);

    form.materialTypeId = former;
    await spawn(plan, () => form.save());
    expect(flashTexts(app).join()).toMatch(/^No segment asks for .*\. Change the segments, too\.$/);
  });

  it('leaves a segment that names no site to the other plant that has its material', async () => {
    const { app, plan, materials, row, demo } = await startWithPlan();
    const [material] = materials;
    assert(material);
    const former = material.materialTypeId;
    const segments = row
      .many('job-production-plan-segments')
      .filter((segment) => segment.one('material-type')?.id === former);
    for (const segment of segments) segment.set({ 'material-site': null });
    await plan.reloadRelationship('jobProductionPlanSegments');

    const second = new MaterialForm(app, { plan, template: material });
    second.materialSiteId = demo.db.add('material-sites', { name: 'North Plant' }).id;
    await spawn(plan, () => second.save());

    const form = new MaterialForm(app, { plan, material });
    form.materialTypeId = demo.db.add('material-types', { name: 'N70 Surface' }).id;
    await spawn(plan, () => form.save());
    expect(segments.map((segment) => segment.one('material-type')?.id)).toEqual(segments.map(() => former));
    expect(segments).not.toEqual([]);
  });

  it.each([
    [
      'one segment, which then places the half, and with the rest that the user must change',
      1,
      240,
      'places 240 tons now. Still planned: 1 shift, 480 tons of the revenue item 4060 - Asphalt Binder Course.',
    ],
    ['two segments, whose shares the user must change', 2, 480, 'The plan’s segments still place 480 tons'],
  ])('are halved with %s', async (_, count, tons, notice) => {
    const { app, plan, materials, row, demo } = await startWithPlan();
    const [material] = materials;
    assert(material);
    for (const segment of row.many('job-production-plan-segments')) segment.remove();
    demo.db.add('job-schedule-shifts', { job: row.one('zombie-job') });
    row.set({ project: 1 });
    await plan.reload();
    for (const [item, quantity] of [
      [3, 480],
      [4, 300],
    ])
      demo.db.add('job-production-plan-project-phase-revenue-items', {
        'job-production-plan': row,
        'project-phase-revenue-item': item,
        quantity,
      });
    const segments = Array.from({ length: count }, () =>
      demo.db.add('job-production-plan-segments', {
        'job-production-plan': row,
        'material-type': material.materialTypeId,
        quantity: 480 / count,
      }),
    );

    const form = new MaterialForm(app, { plan, material });
    expect(material.quantity).toBe(480);
    form.quantity = 240;
    await spawn(plan, () => form.save());

    expect(sumBy(segments, (segment) => segment.number('quantity'))).toBe(tons);
    expect(flashTexts(app).join()).toContain(notice);
  });

  it('shows what the segments place of a material whose quantity is not known yet, or another', async () => {
    const { materials, segments } = await startWithPlan();
    const [material] = materials;
    assert(material);
    material.isQuantityUnknown = true;
    const [first, ...others] = segments.filter(
      ({ materialTypeId }) => materialTypeId === material.materialTypeId,
    );
    assert(first);

    first.quantity = 700;
    for (const other of others) other.quantity = null;
    expect(materialQuantity(material)).toBe('700 tons in segments');

    Object.assign(material, { isQuantityUnknown: false, quantity: 1400 });
    expect(materialQuantity(material)).toBe('1,400 tons, 700 tons in segments');
    material.quantity = 700;
    expect(materialQuantity(material)).toBe('700 tons');
    material.isQuantityUnknown = true;

    first.quantity = null;
    expect(materialQuantity(material)).toBe('Quantity unknown');
  });

  it.each(['removed', 'moved'])(
    'starts at the job site once the start site’s last material is %s',
    async (how) => {
      const { app, plan, materials, demo, row } = await startWithPlan();
      const startSite = materials[0]?.materialSite;
      assert(startSite);
      // Removes the segments. Otherwise, the form would ask about them, and the plan would start where the first one loads.
      for (const segment of row.many('job-production-plan-segments')) segment.remove();
      row.set({ '_start-site': `MaterialSite|${startSite.id}` });

      for (const material of materials.filter((each) => each.materialSite === startSite)) {
        expect(row.one('start-site')?.reference).toBe(`MaterialSite|${startSite.id}`);

        const form = new MaterialForm(app, { plan, material });
        form.materialSiteId = demo.db.add('material-sites', {
          name: 'North Pit',
          'can-be-start-site': false,
        }).id;
        await spawn(plan, (): Flow<unknown> =>
          how === 'moved' ? form.save() : removeMaterial(plan, material),
        );
      }

      expect(row.one('start-site')).toBe(row.one('job-site'));
    },
  );

  it.each([
    ['with their plan', true],
    ['where only they began there', false],
  ])('take the ordered trucks along to another plant %s', async (_, isPlansOwn) => {
    const { app, plan, materials, demo, row } = await startWithPlan();
    for (const segment of row.many('job-production-plan-segments')) segment.remove();
    const startSite = `MaterialSite|${materials[0]?.materialSiteId ?? ''}`;
    row.set({ '_start-site': isPlansOwn ? startSite : row.one('job-site')?.reference });
    const order = { job: row.one('zombie-job'), 'start-site': startSite };
    const truck = demo.db.add('job-schedule-shifts', order);
    const atWork = demo.db.add('job-schedule-shifts', { ...order, 'start-at': '2020-05-04T12:00:00Z' });
    const plant = demo.db.add('material-sites', {
      name: 'North Plant',
      'can-be-start-site': true,
      'address-latitude': '41.5',
      'address-longitude': '-87.5',
    });
    const onItsWay = demo.db.add('job-schedule-shifts', { ...order, 'start-site': plant });

    for (const material of materials) {
      const form = new MaterialForm(app, { plan, material });
      form.materialSiteId = plant.id;
      await spawn(plan, () => form.save());
    }

    expect(row.one('start-site')).toBe(isPlansOwn ? plant : row.one('job-site'));
    expect([truck, onItsWay].map((shift) => shift.one('start-site'))).toEqual([plant, plant]);
    expect(atWork.one('start-site')?.reference).toBe(startSite);
    await waitFor(() =>
      expect(flashTexts(app).join()).toMatch(
        /is now North Plant\. Already starting there: 1 shift\. Already begun, so left at the former site: 1 shift\..*The driving minutes are set at/,
      ),
    );
  });

  it('leave the trucks at the plant of a wrong one, from which the right one may come, and say so', async () => {
    const { app, plan, materials, demo, row } = await startWithPlan();
    demo.db.add('job-production-plan-material-types', {
      'job-production-plan': row,
      'material-site': demo.db.add('material-sites', { name: 'Quarry', 'can-be-start-site': true }),
      'material-type': demo.db.add('material-types', { name: 'Stone' }),
    });
    const plant = `MaterialSite|${materials[0]?.materialSiteId ?? ''}`;
    row.set({ '_start-site': plant });
    const truck = demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-site': plant });

    for (const material of materials) await spawn(plan, () => removeMaterial(plan, material));

    expect(row.one('start-site')).toBe(row.one('job-site'));
    expect(truck.one('start-site')?.reference).toBe(plant);
    expect(flashTexts(app).join()).toMatch(
      /^The plan starts at its job site now\. Still starting at .*: \d shifts?\.$/,
    );
    expect(app.use(FlashMessages).queue[0]?.options.sticky).toBe(true);
  });

  it('leave the trucks at a plant from which a colleague has added another meanwhile', async () => {
    const { app, plan, materials, demo, row } = await startWithPlan();
    for (const segment of row.many('job-production-plan-segments')) segment.remove();
    const former = materials[0]?.materialSiteId;
    const truck = demo.db.add('job-schedule-shifts', {
      job: row.one('zombie-job'),
      'start-site': `MaterialSite|${former ?? ''}`,
    });
    const plant = demo.db.add('material-sites', { name: 'North Plant', 'can-be-start-site': true });
    demo.db.add('job-production-plan-material-types', {
      'job-production-plan': row,
      'material-site': former,
      'material-type': demo.db.add('material-types', { name: 'Curb Mix' }),
    });

    for (const material of materials) {
      const form = new MaterialForm(app, { plan, material });
      form.materialSiteId = plant.id;
      await spawn(plan, () => form.save());
    }

    expect(truck.one('start-site')?.id).toBe(former);
  });

  it('leave the start site that a colleague has chosen meanwhile', async () => {
    const { plan, materials, row, demo } = await startWithPlan();
    for (const segment of row.many('job-production-plan-segments')) segment.remove();
    const [last, ...others] = materials;
    assert(last?.materialSiteId);
    for (const material of others) await spawn(plan, () => removeMaterial(plan, material));
    row.set({ '_start-site': `MaterialSite|${last.materialSiteId}` });
    await plan.reloadRelationship('startSite');

    const quarry = demo.db.add('material-sites', { name: 'Quarry', 'can-be-start-site': true });
    row.set({ '_start-site': `MaterialSite|${quarry.id}` });
    await spawn(plan, () => removeMaterial(plan, last));

    expect(row.one('start-site')).toBe(quarry);
  });

  it.each([
    ['on a day on which they cannot be had', '07:00'],
    ['on such a day, also if the plan has no start time yet', null],
  ])('are not offered %s, but one that is planned already stays', async (_, startTime) => {
    const { app, plan, materials, demo, row } = await startWithPlan();
    row.set({ 'start-time': startTime });
    await plan.reload();
    const [material] = materials;
    assert(material?.materialTypeId && plan.startOn);
    const other = demo.db.add('material-types', { name: 'Curb Mix' });
    const midnight = instantAt(plan.startOn, '00:00', zoneOf(plan));

    for (const type of [other.id, material.materialTypeId])
      demo.db.add('material-type-unavailabilities', {
        'material-type': type,
        'start-at': midnight.toISOString(),
        'end-at': addHours(midnight, 24).toISOString(),
      });
    const options = app.use(MaterialTypeOptions);
    await options.forBranch('1').load();
    await options.unavailabilities.load();
    const offers = (form: MaterialForm) =>
      (options.forBranch('1').value ?? []).filter((type) => form.offers(type)).map(({ id }) => id);

    const [added, edited] = [new MaterialForm(app, { plan }), new MaterialForm(app, { plan, material })];
    for (const form of [added, edited]) form.chosenScope = 'any';
    expect(offers(added)).not.toContain(other.id);
    expect(offers(added)).not.toContain(material.materialTypeId);
    expect(offers(edited)).toContain(material.materialTypeId);
  });

  it('asks for them by the filter that the server knows', async () => {
    const { plan, demo } = await startWithPlan();
    const request = demo.requests.find(({ address }) =>
      address.startsWith('/v1/job-production-plan-material-types?'),
    );

    expect(request?.address).toContain(`filter[job-production-plan]=${plan.id}`);
  });

  it('brings a newly linked site to the plan’s summary', async () => {
    const { plan, store, demo } = await startWithPlan();
    const summary = await store.find(SUMMARY_PLAN, plan.id, SUMMARY_QUERY);
    const materialSiteId = demo.db.add('material-sites', { name: 'North Pit' }).id;

    const link = store.create('job-production-plan-material-site', {
      jobProductionPlan: plan,
      materialSiteId,
    });
    await spawn(plan, () => savePlanSite(link));

    await expect.poll(() => summary.idsOf('jobProductionPlanMaterialSites')).toContain(link.id);
  });

  it('an earlier plan’s material brings no rules for a site that the plan has, nor does picking that site again', async () => {
    const { app, plan, row } = await startWithPlan();
    const site = plan.jobProductionPlanMaterialSites[0];
    assert(site);
    await saveValues(site, { planRequiresSiteSpecificMaterialTypes: true });

    addPlan(row.one('job-site') ?? row, { 'job-name': 'Earlier' });
    const [earlier] = await app.use(Store).query('job-production-plan', {
      filter: { jobName: 'Earlier' },
      include: ['job-production-plan-material-types', 'job-production-plan-material-sites'],
    });
    const template = earlier?.jobProductionPlanMaterialTypes.find(
      ({ materialSiteId }) => materialSiteId === site.materialSiteId,
    );
    assert(template);

    const form = new MaterialForm(app, { plan, template });
    form.setMaterialSiteId(template.materialSiteId);
    expect(form.materialTypeId).toBe(template.materialTypeId);

    await spawn(plan, () => form.save());
    expect(site.planRequiresSiteSpecificMaterialTypes).toBe(true);
  });

  it('changes one material’s ticket maker without changing its neighbour’s', async () => {
    const { app, run, plan, first, added } = await startWithSharedSite();
    assert(first.relatedJobProductionPlanMaterialSite);
    first.relatedJobProductionPlanMaterialSite.defaultTicketMaker = 'user';

    const form = new MaterialForm(app, { plan, material: added });
    form.defaultTicketMaker = 'material_site';
    await run(form.save());

    expect([first.isUserTicketMaker, added.isUserTicketMaker]).toEqual([true, false]);
  });

  it('stores the ticket maker that was showing when the plan had lost its link to the site', async () => {
    const { app, plan, materials, demo, row } = await startWithPlan();
    const [material] = materials;
    assert(material?.materialSiteId);
    demo.db.get('material-sites', material.materialSiteId).set({ 'is-ticket-maker': false });
    await material.materialSite?.reload();
    for (const link of row.many(SITES)) link.remove();
    await plan.reloadRelationship('jobProductionPlanMaterialSites');

    const form = new MaterialForm(app, { plan, material });
    const shown = form.defaultTicketMaker;
    form.quantity = 12;
    await spawn(plan, () => form.save());

    expect(shown).toBe('material_site');
    expect(row.many(SITES).map((link) => link.get('default-ticket-maker'))).toEqual([shown]);
  });

  it('leaves what a colleague has set for the material and its site meanwhile', async () => {
    const { app, run, plan, added, site, demo } = await startWithSharedSite();
    const form = new MaterialForm(app, { plan, material: added });

    site.set({ 'default-ticket-maker': 'user', 'plan-requires-site-specific-material-types': true });
    const requirement = demo.db.add('job-production-plan-material-type-quality-control-requirements', {
      'job-production-plan-material-type': added.id,
      'quality-control-classification': 1,
    });
    await app.use(PlanParts).materials(plan.id).reload();

    form.quantity = 12;
    await run(form.save());

    expect(demo.db.get('job-production-plan-material-types', added.id).get('quantity')).toBe(12);
    expect(site.get('default-ticket-maker')).toBe('user');
    expect(site.get('plan-requires-site-specific-material-types')).toBe(true);
    expect(
      demo.db.find('job-production-plan-material-type-quality-control-requirements', requirement.id),
    ).toBeDefined();
  });

  it('takes back a setting of the site that a refused try has stored', async () => {
    const { app, run, plan, added, site, demo } = await startWithSharedSite();
    const form = new MaterialForm(app, { plan, material: added });
    const attribute = 'plan-requires-site-specific-material-types';

    form.planRequiresSiteSpecificMaterialTypes = true;
    form.quantity = 12;
    demo.faults.add({
      method: 'PATCH',
      path: '/v1/job-production-plan-material-types',
      status: 422,
      detail: 'Busy',
      times: 1,
    });
    await expect(run(form.save())).rejects.toThrow();
    expect(site.get(attribute)).toBe(true);

    form.planRequiresSiteSpecificMaterialTypes = null;
    await run(form.save());
    expect(site.get(attribute)).toBeNull();
  });

  it('keeps the material when its site is chosen once more', async () => {
    const { app, plan, materials } = await startWithPlan();
    const form = new MaterialForm(app, { plan, material: materials[0] });

    form.setMaterialSiteId(form.materialSiteId ?? null);
    expect(form.materialTypeId).toBe(materials[0]?.materialTypeId);
  });

  it('saves quality control once, also when the first try was refused', async () => {
    const { app, plan, materials, demo, row } = await startWithPlan();
    const form = new MaterialForm(app, { plan, template: materials[0] });
    form.qcRequirements = [{ id: '1', note: 'Every lot' }];
    demo.faults.add({
      method: 'POST',
      path: '/v1/job-production-plan-material-type-quality-control-requirements',
      status: 422,
      times: 1,
    });

    await expect(spawn(plan, () => form.save())).rejects.toBeDefined();
    await spawn(plan, () => form.save());

    const saved = row.many('job-production-plan-material-types');
    expect(saved).toHaveLength(materials.length + 1);
    expect(
      saved
        .flatMap((each) => each.many('job-production-plan-material-type-quality-control-requirements'))
        .map((each) => each.text('note')),
    ).toEqual(['Every lot']);
  });

  it('takes off only the quality control that was there when the form was opened', async () => {
    const { app, plan, materials, demo } = await startWithPlan();
    const [material] = materials;
    const type = 'job-production-plan-material-type-quality-control-requirements';
    const link = { 'job-production-plan-material-type': Number(material?.id) };
    async function add(id: number) {
      demo.db.add(type, { ...link, 'quality-control-classification': id });
      await material?.reloadRelationship('jobProductionPlanMaterialTypeQualityControlRequirements');
    }

    await add(1);
    const form = new MaterialForm(app, { plan, material });
    form.qcRequirements = [{ id: '2', note: '' }];
    await add(3);
    await spawn(plan, () => form.save());

    const ids = demo.db.where(type, link).map((each) => each.one('quality-control-classification')?.id);
    expect(new Set(ids)).toEqual(new Set(['2', '3']));
  });

  it('keeps a material, its site and its trucks when the delete is refused', async () => {
    const { plan, materials, demo, row } = await startWithPlan();
    const siteCount = row.many(SITES).length;
    const plant = `MaterialSite|${materials[0]?.materialSiteId ?? ''}`;
    const truck = demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-site': plant });
    row.set({ 'start-site': plant });
    await plan.reload({ include: 'start-site' });
    demo.faults.add({ method: 'DELETE', path: '/v1/job-production-plan-material-types', status: 422 });

    expect(await spawn(plan, () => removeAllMaterials(plan))).toBe(false);
    expect(row.one('start-site')?.reference).toBe(plant);
    expect(materials.some((material) => material.isDeleted)).toBe(false);
    expect(row.many(SITES)).toHaveLength(siteCount);
    expect(truck.one('start-site')?.reference).toBe(plant);

    demo.faults.clear();
    expect(await spawn(plan, () => removeAllMaterials(plan))).toBe(true);
    expect(truck.one('start-site')).toBe(row.one('job-site'));
  });

  it.each([
    [true, false, 'any', 'site'],
    [false, true, 'any', 'supplier'],
    [false, true, null, 'supplier'],
    [false, true, 'site', 'site'],
    [false, false, 'any', 'any'],
    [false, false, null, 'site'],
  ] as const)('site %s, supplier %s and the choice %s give the scope %s', (site, supplier, choice, scope) => {
    expect(
      materialTypeScope({ requiresSiteSpecific: site, requiresSupplierSpecific: supplier }, choice),
    ).toBe(scope);
  });

  it('offers each type and site of earlier plans once, unless it is planned, closed, archived or unavailable', async () => {
    const { app, plan, materials, demo, row } = await startWithPlan();
    const curbMix = demo.db.add('material-types', { name: 'Curb Mix' });
    row.set({ 'job-number': 'X-1' });
    await plan.reload();

    for (const day of [-1, -2]) {
      const earlier = addPlan(demo.db.get('job-sites', 1), {
        'job-number': 'X-1',
        'start-on': demo.db.calendar.day(day),
      });
      earlier.many('job-production-plan-material-types')[0]?.set({ 'material-type': curbMix });
    }

    const history = await spawn(plan, () => fetchMaterialHistory(plan));
    expect(history).toHaveLength(4);
    expect(reusableMaterials(plan, history, materials).map((each) => each.materialTypeId)).toEqual([
      curbMix.id,
    ]);

    const reusable = async () =>
      reusableMaterials(plan, await spawn(plan, () => fetchMaterialHistory(plan)), materials);
    curbMix.set({ 'is-archived': true });
    expect(await reusable()).toEqual([]);

    curbMix.set({ 'is-archived': false });
    for (const site of demo.db.all('material-sites')) site.set({ 'operating-status': 'inactive' });
    expect(await reusable()).toEqual([]);

    for (const site of demo.db.all('material-sites')) site.set({ 'operating-status': 'active' });
    expect(await reusable()).toHaveLength(1);
    demo.db.add('material-type-unavailabilities', {
      'material-type': curbMix,
      'start-at': demo.db.calendar.at(-1),
      'end-at': demo.db.calendar.at(2),
    });
    await app.use(MaterialTypeOptions).unavailabilities.load();
    expect(await reusable()).toEqual([]);
  });

  it.each([
    [{ materialTransactionIntegration: true }, false, false],
    [{ materialTransactionIntegration: true }, true, true],
    [{ materialTransactionIntegration: false }, false, true],
    [null, false, true],
  ])(
    'from the site %j, with the user as ticket maker %s, tickets are made by hand: %s',
    (materialSite, isUserTicketMaker, expected) => {
      expect(canCreateTickets([{ materialSite, isUserTicketMaker }])).toBe(expected);
    },
  );

  it('tells whether tickets take one click', () => {
    const ready = { isUserTicketMaker: true, materialType: { startSiteType: 'JobSite' } };
    const unready = { isUserTicketMaker: false, materialType: null };

    expect([[], [ready], [ready, unready]].map((materials) => oneClickStatus(21, materials))).toEqual([
      'Disabled',
      'Enabled',
      'Some Materials/Sites Enabled',
    ]);
    expect(oneClickObstacles(null, ready)).toEqual(['Tons Per Cycle not set']);
  });
});
