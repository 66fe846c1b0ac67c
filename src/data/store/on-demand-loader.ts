import { Service } from '@core/services/service';
import { isReceived, nodesOf } from '@core/store/links';
import type { RecordNode } from '@core/store/record-node';
import type { RelationshipField } from '@core/store/relationship-field';
import { task } from '@core/tasks/task';
import { NPlusOneReporter } from '@platform/error-reports/n-plus-one-reporter';
import { OnDemandLoad } from '../loading/on-demand-load';
import { FetchTimes } from './fetch-times';
import { type Link, RelationshipLoader } from './relationship-loader';

/**
 * Fetches records that views read but that are not loaded. It waits until the render is over, and then
 * sends one request for each type.
 */
export class OnDemandLoader extends Service {
  readonly #times = this.use(FetchTimes);
  readonly #nodeLoads = new WeakMap<RecordNode, OnDemandLoad>();
  readonly #linkLoads = new WeakMap<RecordNode, Map<RelationshipField, OnDemandLoad>>();

  /** The next request. More records can be added until it is sent. */
  #openBatch: { nodes: RecordNode[]; load: OnDemandLoad } | undefined;

  /** Relationships that views have just read, and that were loaded more than five minutes ago. */
  readonly #stale: Link[] = [];
  readonly #renewTask = task(this, (links: readonly Link[]) => this.use(RelationshipLoader).renew(links));

  notice(node: RecordNode, field: RelationshipField): void {
    const link = node.link(field);
    if (!isReceived(link) && node.links?.[field.name]) return this.#loadOfLink(node, field).want();

    let isStale = this.#times.isStale(node, field);
    for (const related of nodesOf(link)) {
      if (related.record) isStale ||= this.#times.isStale(related);
      else if (!related.wasUnloaded) this.#loadOfNode(related).want();
    }
    if (isStale) this.#renewSoon([node, field]);
  }

  #renewSoon(link: Link): void {
    if (this.#stale.push(link) > 1) return;
    queueMicrotask(() => this.#renewTask.start(this.#stale.splice(0)));
  }

  #loadOfLink(node: RecordNode, field: RelationshipField): OnDemandLoad {
    const loads = this.#linkLoads.get(node) ?? new Map<RelationshipField, OnDemandLoad>();
    const known = loads.get(field);
    if (known) return known;

    // Each of these relationships needs a request of its own. In a list, that is one request for each row.
    this.use(NPlusOneReporter).add(node.schema.name, field.name);

    const load = new OnDemandLoad(this, () => this.use(RelationshipLoader).fetchMissing([node, field], {}));
    this.#linkLoads.set(node, loads.set(field, load));
    return load;
  }

  #loadOfNode(node: RecordNode): OnDemandLoad {
    const known = this.#nodeLoads.get(node);
    if (known) return known;

    const { nodes, load } = (this.#openBatch ??= this.#newBatch());
    nodes.push(node);
    this.#nodeLoads.set(node, load);
    return load;
  }

  #newBatch() {
    const nodes: RecordNode[] = [];

    const load = new OnDemandLoad(this, () => {
      if (this.#openBatch?.nodes === nodes) this.#openBatch = undefined;

      return this.use(RelationshipLoader).fetchNodes(nodes.filter(({ record }) => !record));
    });

    return { nodes, load };
  }
}
