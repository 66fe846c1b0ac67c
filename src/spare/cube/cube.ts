export interface Dimension {
  id: string;
  /** The column that holds the items' ids, such as "trucker_id". */
  root: string;
  items: readonly string[];
  /** For each further column, such as "trucker_name", the text of every item. */
  attributes: ReadonlyMap<string, ReadonlyMap<string, string>>;
}

export interface Cell {
  /** The cell's item in each dimension, by the dimension's id. */
  items: Readonly<Record<string, string>>;
  measures: Readonly<Record<string, number>>;
}

export type NestedTotals = number | { [item: string]: NestedTotals };

type Item = string | number;

/** Measures by several dimensions. It never changes, and keeps only the cells that hold something. */
export class Cube {
  constructor(
    readonly dimensions: readonly Dimension[],
    private readonly cells: readonly Cell[],
  ) {}

  getDimension(id: string): Dimension | undefined {
    return this.dimensions.find((dimension) => dimension.id === id);
  }

  /** A dimension's item ids, or in the same order their values of another attribute. */
  getItems(dimensionId: string, attribute?: string): string[] {
    const dimension = this.getDimension(dimensionId);
    return dimension?.items.map((item) => attributeOf(dimension, item, attribute)) ?? [];
  }

  /** Keeps only some items of a dimension, named by their ids or by their values of `attribute`. */
  dice(dimensionId: string, values: Item | readonly Item[], attribute?: string): Cube {
    const diced = this.getDimension(dimensionId);
    if (!diced) return this;

    const wanted = new Set([values].flat().map(String));
    const items = diced.items.filter((item) => wanted.has(attributeOf(diced, item, attribute)));
    const kept = new Set<string | undefined>(items);

    return new Cube(
      this.dimensions.map((dimension) => (dimension === diced ? { ...diced, items } : dimension)),
      this.cells.filter((cell) => kept.has(cell.items[dimensionId])),
    );
  }

  /** Removes a dimension: by adding up its items, or by keeping the one that is named. */
  slice(dimensionId: string, item?: Item): Cube {
    const { dimensions, cells } = item === undefined ? this : this.dice(dimensionId, item);
    return new Cube(
      dimensions.filter(({ id }) => id !== dimensionId),
      cells,
    );
  }

  total(measure: string): number {
    return this.cells.reduce((total, cell) => total + (cell.measures[measure] ?? 0), 0);
  }

  /** Each item's total over all other dimensions, in the order of the items. */
  totalsBy(dimensionId: string, measure: string): Map<string, number> {
    const totals = new Map(this.getItems(dimensionId).map((item) => [item, 0]));

    for (const { items, measures } of this.cells) {
      const item = items[dimensionId];
      if (item !== undefined) totals.set(item, (totals.get(item) ?? 0) + (measures[measure] ?? 0));
    }
    return totals;
  }

  /** A measure keyed by item, one level for each dimension. Cells that hold nothing are 0. */
  getNestedObject(measure: string): NestedTotals {
    const [first] = this.dimensions;
    if (!first) return this.total(measure);

    return Object.fromEntries(
      first.items.map((item) => [item, this.slice(first.id, item).getNestedObject(measure)]),
    );
  }
}

function attributeOf({ root, attributes }: Dimension, item: string, attribute = root): string {
  return attribute === root ? item : (attributes.get(attribute)?.get(item) ?? '');
}
