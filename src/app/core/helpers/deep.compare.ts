export interface ChangedField {
  field: string;
  changes: { oldValue: unknown; newValue: unknown };
}

type Plain = Record<string, any>;

/** Compares two plain records at every depth, and lists the changes. */
export class DeepCompare {
  updatedFields: ChangedField[] = [];

  deepCompare(one: Plain, other: Plain): boolean {
    const names = Object.keys(one);
    return (
      names.length === Object.keys(other).length &&
      names.every((name) =>
        this.areRecords(one[name], other[name])
          ? this.deepCompare(one[name], other[name])
          : name in other && one[name] === other[name],
      )
    );
  }

  /** Returns the changed fields of the old record. Nested fields appear under their own name, without a path. */
  getUpdatedFields(before: Plain, after: Plain): ChangedField[] {
    this.updatedFields = [];
    this.collect(before, after);
    return this.updatedFields;
  }

  isObject(value: unknown): boolean {
    return typeof value === 'object' && value !== null;
  }

  private collect(before: Plain, after: Plain): void {
    for (const [field, oldValue] of Object.entries(before)) {
      const newValue = after[field];
      if (this.areRecords(oldValue, newValue)) this.collect(oldValue, newValue);
      else if (oldValue !== newValue) this.updatedFields.push({ field, changes: { oldValue, newValue } });
    }
  }

  private areRecords(one: unknown, other: unknown): boolean {
    return this.isObject(one) && this.isObject(other);
  }
}
