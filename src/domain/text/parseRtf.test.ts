import { describe, expect, it } from "vitest";
import { parseRtf } from "./parseRtf.ts";
import { writeRtf } from "./writeRtf.ts";

const halfRed = { red: 1, green: 0, blue: 0, opacity: 0.5 };

describe("an RTF document", () => {
  it("is written as the macOS text system writes it", () => {
    const runs = [
      { text: "Hi", fontSize: 40 },
      { text: "a\n{\u2014}", fontName: "Inter-Bold", fontSize: 12.25, bold: true, color: halfRed },
    ];
    expect(writeRtf(runs)).toBe(String.raw`{\rtf1\ansi\ansicpg1252\cocoartf2869
\cocoatextscaling0\cocoaplatform0{\fonttbl\f0\fnil\fcharset0 .AppleSystemUIFont;\f1\fnil\fcharset0 Inter-Bold;}
{\colortbl;\red255\green255\blue255;\red255\green0\blue0;}
{\*\expandedcolortbl;;\cssrgb\c100000\c0\c0\c50000;}
\pard\tx560\tx1120\tx1680\tx2240\tx2800\tx3360\tx3920\tx4480\tx5040\tx5600\tx6160\tx6720\pardirnatural\partightenfactor0

\f0\fs80 Hi\f1\b\fs25\fsmilli12250\cf2 a\
\{\uc0\u8212 \}}`);
  });

  it("gives back the runs that were written", () => {
    const runs = [
      { text: "one\ttwo\n", fontName: "Inter", fontSize: 12.25, italic: true, color: halfRed },
      { text: "\u{1F600} \\{x}", fontName: "Inter", fontSize: 12, underline: true },
      { text: "end", fontName: "\u6E38\u30B4 {B}", fontSize: 12, strikethrough: true },
    ];
    expect(parseRtf(writeRtf(runs))).toEqual(runs);
    expect(parseRtf(writeRtf([]))).toEqual([]);
  });

  it.each([
    [String.raw`a\u8212?b`, "a\u2014b", "drops the fallback of a Unicode escape"],
    [String.raw`{\uc0 a\u8212?}\u8212?b`, "a\u2014?\u2014b", "keeps the fallback length by group"],
    [String.raw`\uc0\u-10179 \u-8704 `, "\u{1F600}", "joins signed halves of one character"],
    [String.raw`it\'92s 5\'80 \'e9`, "it\u2019s 5\u20AC \u00E9", "reads single-byte text"],
    [String.raw`{\info secret}{\*\unknown secret}shown`, "shown", "skips what is no text"],
    [String.raw`a\~b\_c\-d\par e`, "a\u00A0b\u2011cd\ne", "reads symbols and breaks"],
    ["a}}b", "a", "ends where a brace closes no group"],
  ])("%s", (body, text) => {
    const runs = parseRtf(`{\\rtf1\\ansi ${body}}`);
    expect(runs?.map((run) => run.text).join("")).toBe(text);
  });

  it("takes colours from the plain table where the finer one has none", () => {
    const document = String.raw`{\rtf1{\colortbl;\red255\green0\blue0;\red0\green0\blue255;}
{\*\expandedcolortbl;\cspthree\c1\c2\c3;\csgray\c50000;}\cf1 a\cf2 b\cf0 c}`;
    expect(parseRtf(document)?.map((run) => run.color)).toEqual([
      { red: 1, green: 0, blue: 0, opacity: 1 },
      { red: 0.5, green: 0.5, blue: 0.5, opacity: 1 },
      undefined,
    ]);
  });

  it("resets a style but its font, and restores it after a group", () => {
    const document = String.raw`{\rtf1{\fonttbl\f0 Inter;}\f0\b\fs40 a{\plain b}c}`;
    expect(parseRtf(document)).toEqual([
      { text: "a", fontName: "Inter", fontSize: 20, bold: true },
      { text: "b", fontName: "Inter", fontSize: 12 },
      { text: "c", fontName: "Inter", fontSize: 20, bold: true },
    ]);
  });

  it("is told from other texts by its start", () => {
    expect(parseRtf("Hello")).toBeUndefined();
  });
});
