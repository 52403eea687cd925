/*
 * Describes the toolbar of the rich text editor as data: groups of tools, in a full and a brief
 * set. The component interprets them: `isActive` compares a tool's value with the format at the
 * cursor, and `apply` sets or removes that format or runs the tool's action. Tools that occur in
 * both sets are constants, so that they can't drift apart.
 */
import type { IconName } from './icon-names';

export interface RichTextOption {
  name: string;
  /** False for the default look. */
  value: string | number | false;
  font?: string;
  colour?: string;
}

/**
 * A tool has either a `value` to switch on and off, `options` to choose from, or an `action`. An
 * action takes precedence over the format when the tool is applied.
 */
export interface RichTextTool {
  label: string;
  icon: IconName;
  /** The format to set, to `value` or to one of the `options`. */
  format?: string;
  /**
   * Compared with `===` to what Quill reports, so the type matters as well: `true` for bold, but
   * "bullet" for a list.
   */
  value?: unknown;
  options?: readonly RichTextOption[];
  /** What the tool does instead of just setting a format. */
  action?: 'source' | 'undo' | 'redo' | 'clear' | 'link' | 'rule';
}

const fonts = ['Helvetica', 'Arial', 'Arial Black', 'Comic Sans MS', 'Courier New', 'Roboto', 'Times'];
/**
 * In pixels: 12 is offered as "12" and set as "12px".
 */
const sizes = [12, 14, 16, 18, 24, 32];
/** Fixed values, as they are written into letters, which don't have our design tokens. */
const colours = {
  Teal: '#00756d',
  Green: '#276e34',
  Blue: '#215da5',
  Amber: '#8b5511',
  Red: '#b7262b',
  Grey: '#576b69',
};
/**
 * False removes the format, and also matches a format that isn't set. Without `as const` its type
 * would widen to boolean, which `RichTextOption` doesn't accept.
 */
const defaultOption = { name: 'Usual', value: false } as const;

/**
 * The default value suits formats that are just on or off. Tools that share a format, such as the
 * two lists, exclude each other, since it holds one value at a time.
 */
const toggle = (label: string, icon: IconName, format: string, value: unknown = true): RichTextTool => ({
  label,
  icon,
  format,
  value,
});

const bold = toggle('Bold', 'format_bold', 'bold');
const italic = toggle('Italic', 'format_italic', 'italic');
const list = toggle('List', 'format_list_bulleted', 'list', 'bullet');
const numbered = toggle('Numbered list', 'format_list_numbered', 'list', 'ordered');
/**
 * Has both: the action asks for the address instead of toggling, and the format lets `isActive`
 * tell whether the cursor is in a link.
 */
const link: RichTextTool = { label: 'Link', icon: 'link', action: 'link', format: 'link' };

/** For messages in a conversation. */
export const briefTools: readonly (readonly RichTextTool[])[] = [[bold, italic, list, numbered, link]];

/** All tools of the editor, by group. */
export const richTextTools: readonly (readonly RichTextTool[])[] = [
  [
    { label: 'HTML source', icon: 'code', action: 'source' },
    { label: 'Undo', icon: 'undo', action: 'undo' },
    { label: 'Redo', icon: 'redo', action: 'redo' },
  ],
  [
    bold,
    italic,
    toggle('Underline', 'format_underlined', 'underline'),
    toggle('Strike through', 'format_strikethrough', 'strike'),
    toggle('Superscript', 'superscript', 'script', 'super'),
    toggle('Subscript', 'subscript', 'script', 'sub'),
    { label: 'Clear formatting', icon: 'format_clear', action: 'clear' },
  ],
  [
    {
      label: 'Font',
      icon: 'brand_family',
      format: 'font',
      options: [defaultOption, ...fonts.map((name) => ({ name, value: name, font: name }))],
    },
    {
      label: 'Size',
      icon: 'format_size',
      format: 'size',
      options: [defaultOption, ...sizes.map((size) => ({ name: `${size}`, value: `${size}px` }))],
    },
    {
      label: 'Colour',
      icon: 'format_color_text',
      format: 'color',
      options: [defaultOption, ...Object.entries(colours).map(([name, value]) => ({ name, value, colour: value }))],
    },
  ],
  [
    {
      label: 'Style',
      icon: 'format_paragraph',
      format: 'header',
      options: [
        { name: 'Text', value: false },
        { name: 'Large heading', value: 1 },
        { name: 'Heading', value: 2 },
        { name: 'Small heading', value: 3 },
      ],
    },
    list,
    numbered,
    {
      label: 'Alignment',
      icon: 'format_align_left',
      format: 'align',
      options: [
        { name: 'Left', value: false },
        { name: 'Centre', value: 'center' },
        { name: 'Right', value: 'right' },
        { name: 'Justified', value: 'justify' },
      ],
    },
  ],
  [link, { label: 'Line', icon: 'horizontal_rule', action: 'rule' }],
];
