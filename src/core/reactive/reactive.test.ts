import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import { cached } from './cached';
import { tracked } from './tracked';

class Load {
  @tracked accessor tons = 20;
  computations = 0;

  @cached get isHeavy() {
    this.computations += 1;
    return this.tons > 22;
  }
}

test('observers hear only of changes that matter to them', () => {
  const load = new Load();
  const seen: boolean[] = [];
  const stop = autorun(() => seen.push(load.isHeavy));

  load.tons = 20;
  load.tons = 21;
  load.tons = 25;
  new Load().tons = 1;

  expect(load.isHeavy).toBe(true);
  expect(seen).toEqual([false, true]);
  expect(load.computations).toBe(3);
  stop();
});
