import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';

const enumFormatter = new EnumFormatterPipe();
const isNested = (value: unknown): value is object => typeof value === 'object' && !!value;

/** Returns one row for each known detail, named after the groups and lists that contain it. */
export function collectedRows(value: unknown, path: readonly string[] = []): { name: string; text: string }[] {
  const isList = Array.isArray(value);
  if (!isNested(value) || (isList && !value.some(isNested))) {
    const text = isList ? value.join(', ') : `${(value as string | null | undefined) ?? ''}`;
    return text ? [{ name: path.join(' · '), text }] : [];
  }
  return Object.entries(value).flatMap(([name, child]) =>
    collectedRows(child, [...path, isList ? `${Number(name) + 1}` : enumFormatter.transform(name)]),
  );
}
